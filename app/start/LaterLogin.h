#pragma once

#include <optional>

#include "core/Ticker.h"

namespace hearth {

// The log-ins of a game that stays open. Each brings the letters, the present of the day and the next event, so whoever
// comes back after some quiet hours is logged in anew, as at the start. Whoever goes on playing is left in peace.
class LaterLogin : public ITickable {
public:
    LaterLogin();
    void Tick(float deltaTime) override;

private:
    bool IsGoodMoment() const;
    void LogIn();

    // In real time, which goes on while the machine sleeps.
    double lastTouch_;
    double wokenAt_ = -1;  // by the touch that came after quiet hours
    std::optional<double> dueAt_;
};

}  // namespace hearth
