#pragma once

#include "engine/base/Ref.h"

namespace hearth {

class MainMenu;

// The way to the interface and to the home, for code that stands in neither. The start sets both before anybody asks.
class AppMenu {
public:
    Ref<hearth::MainMenu> MainMenu;

    // Pixels for one unit of the interface.
    float GetCanvasScaleFactor() const;
};

}  // namespace hearth
