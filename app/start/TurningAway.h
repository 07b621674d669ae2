#pragma once

#include "core/Ticker.h"

namespace hearth {

// Somebody may have a phone and a tablet. When they may be turning to the other one, since the window is left or
// nothing was touched for some seconds, the server hears what was played here; and when they may come from there, the
// game asks for news.
class TurningAway : public ITickable {
public:
    TurningAway();
    void Tick(float deltaTime) override;

private:
    double lastTouch_;  // in real time
    bool isPause_ = false, wantsNews_ = false;
};

}  // namespace hearth
