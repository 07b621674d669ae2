#pragma once

#include <cstdint>

#include "core/Ticker.h"
#include "engine/base/Event.h"

namespace hearth {

class PlayerProfile;
class ProgressSyncService;
class ServerClock;

// Generators spend energy, and time gives it back, one by one, up to a limit. What the player has above the limit was
// given or bought; it stays, and time adds nothing to it.
class EnergyService {
public:
    // The next one comes back a whole period after the player had enough.
    void Spend(int amount);
    static int GetRestorePeriod();  // in seconds
};

// Gives energy back, also for the time in which the game wasn't running.
class EnergyRegenService : public ITickable {
public:
    EnergyRegenService();
    void Tick(float deltaTime) override;
    // At once, if it hasn't begun yet in this run.
    void RestoreIfNotStarted();

    // While awards are on their way from the server to the counter.
    bool Paused = false;

    // With the seconds until the next one: after some came back, and in every other frame in which one is awaited.
    Event<std::int64_t> OnEnergyRestored, OnRestoreCountdown;

private:
    void Restore();

    PlayerProfile& profile_;
    ServerClock& clock_;
    ProgressSyncService& sync_;
    bool isStarted_ = false;
};

}  // namespace hearth
