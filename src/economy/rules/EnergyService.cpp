/*
 * Takes energy away and gives it back by whole periods of server time. The two services meet in
 * the profile's energy update time: Spend starts a period there, and Restore moves it forward by
 * the periods that have passed. What is given back is also recorded for the server.
 */
#include "economy/rules/EnergyService.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"
#include "data/sync/ProgressSyncService.h"
#include "data/sync/Session.h"
#include "economy/rules/BuffService.h"
#include "protocol/record/SyncRecords.h"

namespace hearth {

namespace {

constexpr int ShortestPeriod = 60;

}  // namespace

void EnergyService::Spend(int amount) {
    PlayerProfile& profile = GameRegister::Get<PlayerProfile>();
    // Read before the deduction: below the limit a period is already running, and restarting it
    // would cost the player the time waited so far.
    const bool hadEnough = profile.Energy() >= GameSettings::EnergyRestoreLimit;
    profile.AddEnergy(-amount);
    if (hadEnough) profile.SetEnergyUpdateTime(GameRegister::Get<ServerClock>().Now());
}

int EnergyService::GetRestorePeriod() {
    return std::max(ShortestPeriod, GameSettings::EnergyRestorePeriod);
}

EnergyRegenService::EnergyRegenService()
    : profile_(GameRegister::Get<PlayerProfile>()),
      clock_(GameRegister::Get<ServerClock>()),
      sync_(GameRegister::Get<ProgressSyncService>()) {
    // At once when the server has told the time: the counter is about to be shown.
    GameRegister::Get<Session>().ProfileUpdated.Add([this](bool, bool) { RestoreIfNotStarted(); });
}

void EnergyRegenService::Tick(float) {
    if (!Paused) Restore();
}

void EnergyRegenService::RestoreIfNotStarted() {
    if (!isStarted_ && !Paused) Restore();
}

void EnergyRegenService::Restore() {
    // Without the server's time the seconds passed can't be told.
    if (!clock_.IsSynced()) return;
    isStarted_ = true;
    const int missing = GameSettings::EnergyRestoreLimit - profile_.Energy();
    if (missing <= 0 || GameRegister::Get<BuffService>().IsBuffActive(BuffKind::SuspendEnergyUse)) return;

    const std::int64_t period = EnergyService::GetRestorePeriod();
    const std::int64_t passed = std::max<std::int64_t>(0, clock_.Now() - profile_.EnergyUpdateTime());
    // With a period of 120 and 300 seconds passed, 2 come back and the next is due in 60.
    const std::int64_t restored = passed / period, untilNext = period - passed % period;
    if (restored == 0) return OnRestoreCountdown.Raise(untilNext);

    const int added = static_cast<int>(std::min<std::int64_t>(restored, missing));
    // Moves on by whole periods instead of to the present, so the 60 seconds left over in that
    // example still count.
    const std::int64_t since = profile_.EnergyUpdateTime() + restored * period;
    profile_.AddEnergy(added);
    profile_.SetEnergyUpdateTime(since);
    OnEnergyRestored.Raise(untilNext);
    sync_.RecordAction({.action = MergeActionType::RestoreEnergy,
                        .balance = {{.assetKind = AssetKind::ENERGY, .count = added}},
                        .serverTime = static_cast<int>(since)});
}

}  // namespace hearth
