#pragma once

#include "engine/base/Vector.h"

namespace hearth {

// How far one gets when one walks straight towards a point.
struct NavRaycastHit {
    Vector3 point;   // the target, or the last place before the obstacle
    Vector3 normal;  // back from the obstacle; zero when there is none
    float distance = 0;
    bool hit = false;
};

}  // namespace hearth
