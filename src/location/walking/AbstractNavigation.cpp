/*
 * A target outranks a direction in each frame, so SetDirection drops the target before it stores
 * the direction; a paused frame leaves both and the speed untouched.
 */
#include "location/walking/AbstractNavigation.h"

namespace hearth {

void AbstractNavigation::OnFrame() {
    if (isPaused_) return;
    if (targetPoint_)
        UpdateTargetMovement();
    else if (direction_)
        UpdateDirectedMovement();
    else
        currentSpeedValue_ = 0;
}

void AbstractNavigation::ClearTarget() {
    targetPoint_.reset();
    StopDirectedMovement();
}

void AbstractNavigation::SetDirection(Vector3 direction) {
    ClearTarget();
    direction_ = direction;
    StartedMoving.Raise();
}

}  // namespace hearth
