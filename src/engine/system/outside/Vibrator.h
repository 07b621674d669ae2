#pragma once

#include <cstdint>
#include <vector>

namespace hearth {

// The motor in a phone. All times are milliseconds.
class Vibrator {
public:
    virtual ~Vibrator() = default;

    virtual bool Exists() = 0;
    // Pause and run in turns, beginning with a pause; from the place `repeatFrom` on for ever, -1 for once.
    virtual void Vibrate(const std::vector<std::int64_t>& pattern, int repeatFrom = -1) = 0;
    virtual void Cancel() = 0;
};

}  // namespace hearth
