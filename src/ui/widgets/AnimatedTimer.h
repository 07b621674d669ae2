#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"

namespace hearth {

// A clock whose hands turn while the player waits a fixed time.
class AnimatedTimer : public Component {
    BOOST_DESCRIBE_CLASS(AnimatedTimer, (Component),
                         (smallArrowTurnaroundTimeSec, bigArrowTurnaroundTimeSec, waitSec, smallArrow, bigArrow), (),
                         ())

public:
    float smallArrowTurnaroundTimeSec = 12, bigArrowTurnaroundTimeSec = 1;  // for one full turn
    float waitSec = 5;
    Ref<RectTransform> smallArrow, bigArrow;

    float TimeLeft() const { return timeLeft_; }
    float TimePassed() const { return timePassed_; }

    // `onDone` is called once, when less than a second is left or when it is stopped.
    void StartTimer(Action onDone);
    void StopTimer();

protected:
    void OnFrame() override;

private:
    void UpdateArrows();

    bool isRunning_ = false;
    double startedAt_ = 0;
    float timeLeft_ = 0, timePassed_ = 0;
    Action onDone_;
};

}  // namespace hearth
