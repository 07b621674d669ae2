#pragma once

#include "engine/base/Vector.h"

namespace hearth {

// Whether the view of the home moves, or has come to rest only just now. Hints that point into the home wait for that.
class TutorialCameraMove {
public:
    void Tick();
    bool IsMoving() const;

private:
    Vector2 seen_;
    double movedAt_ = -1;
};

}  // namespace hearth
