#pragma once

#include "engine/scene/Transform.h"

namespace hearth {

// Puts the top bar above a window that lets something fly there, and gives it back to the screen that had it: the home,
// the board, or another window.
class LiftedTopBar {
public:
    // `place` comes to lie where the bar is at home.
    void Lift(RectTransform& place);
    void Return();

private:
    bool isLifted_ = false;
    Ref<SceneObject> parent_;
    Vector3 place_;  // in its own parent
};

}  // namespace hearth
