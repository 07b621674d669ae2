#pragma once

#include <functional>

#include "engine/base/Clock.h"

namespace hearth {

// For how long something has been so without a break.
class TutorialTimers {
public:
    explicit TutorialTimers(std::function<bool()> isSo) : isSo_(std::move(isSo)) {}

    void Tick() { seconds_ = isSo_() ? seconds_ + Clock::Get().Step() : 0; }
    bool IsReached(double seconds) const { return seconds_ >= seconds; }

private:
    std::function<bool()> isSo_;
    double seconds_ = 0;
};

}  // namespace hearth
