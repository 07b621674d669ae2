/*
 * Turns two clock hands by the time passed since StartTimer and calls an action once at the end,
 * or earlier through StopTimer.
 */
#include "ui/widgets/AnimatedTimer.h"

#include "engine/base/Clock.h"
#include "engine/content/ComponentType.h"

namespace hearth {

HEARTHFOLD_COMPONENT(AnimatedTimer);

void AnimatedTimer::StartTimer(Action onDone) {
    onDone_ = std::move(onDone);
    isRunning_ = true;
    startedAt_ = Clock::Get().Time();
    timeLeft_ = waitSec;
    timePassed_ = 0;
    UpdateArrows();
}

void AnimatedTimer::OnFrame() {
    if (!isRunning_) return;
    timePassed_ = static_cast<float>(Clock::Get().Time() - startedAt_);
    timeLeft_ = waitSec - timePassed_;
    // With waitSec 5 it ends just after 4 seconds; the hands then jump to the full 5, which is
    // -150 degrees for a 12 second turn.
    if (timeLeft_ < 1) {
        timeLeft_ = 0;
        timePassed_ = waitSec;
        StopTimer();
    }
    UpdateArrows();
}

void AnimatedTimer::StopTimer() {
    isRunning_ = false;
    // Emptied before the call, so that an action set by a restart inside it is not lost.
    std::exchange(onDone_, nullptr).CallIfAlive();  // it may start the timer again
}

void AnimatedTimer::UpdateArrows() {
    smallArrow->SetRotation(-360 / smallArrowTurnaroundTimeSec * timePassed_);
    bigArrow->SetRotation(-360 / bigArrowTurnaroundTimeSec * timePassed_);
}

}  // namespace hearth
