#pragma once

#include "engine/base/Ref.h"

namespace hearth {

class Hud;
class SceneObject;

// The way to the interface and to the home, for code that stands in neither. The start sets both before anybody asks.
class AppMenu {
public:
    Ref<hearth::Hud> Hud;
    Ref<SceneObject> Home;  // what is seen of it; none in a game without a home

    // While something else covers the home, it is off. Without one nothing happens.
    void ShowHome(bool isShown) const;

    // Pixels for one unit of the interface.
    float GetCanvasScaleFactor() const;
};

}  // namespace hearth
