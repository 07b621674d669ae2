#pragma once

#include <optional>

#include "core/Holds.h"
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
    std::optional<double> dueAt_;
    Holds::Hold waking_;  // for the touch that came after quiet hours
};

}  // namespace hearth
