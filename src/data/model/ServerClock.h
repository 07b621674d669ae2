#pragma once

#include <cstdint>

namespace hearth {

// What time it is for the game: the server's, in whole seconds since 1970. Offers, energy, events and cooldowns follow
// it, so nobody gains by setting the clock of the device.
class ServerClock {
public:
    // Until the server has told its time it is the last known one, going on from there.
    std::int64_t Now();
    // A time that can't be one is ignored.
    void SetServerTime(std::int64_t seconds);
    // The server has told its time in this run.
    bool IsSynced() const { return isSynced_; }

private:
    std::int64_t serverSeconds_ = 0;
    double receivedAt_ = 0;  // real time since the start
    bool isSynced_ = false;
};

}  // namespace hearth
