#pragma once

#include <string>

namespace hearth {

// Notices when the game stands still for so long that players take it for dead.
class HangWatchdog {
public:
    virtual ~HangWatchdog() = default;

    virtual void Start() = 0;
    virtual void Stop() = 0;
    // What it noticed, until that is marked as sent; empty when nothing.
    virtual std::string Report() = 0;
    virtual void MarkSent() = 0;
    // Makes the game stand still, to see whether it is noticed.
    virtual void TestHang() = 0;
};

}  // namespace hearth
