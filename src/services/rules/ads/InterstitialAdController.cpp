/*
 * Shows a full-screen ad if the settings, the player's level, the network, the loaded ad and the
 * cooldown allow it. ShowInterstitial answers false at once when one of them doesn't; otherwise it
 * keeps the callback in pending_ until Hidden or DisplayFailed arrives. The cooldown's end is kept
 * in the preferences, so it outlasts a restart.
 */
#include "services/rules/ads/InterstitialAdController.h"

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "core/logging/MobileLogger.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"
#include "engine/base/Text.h"
#include "engine/system/Preferences.h"
#include "engine/system/outside/OutsideServices.h"
#include "net/NetworkMonitor.h"
#include "notices/PurchaseErrorMessages.h"
#include "services/rules/ServiceKeys.h"
#include "services/rules/ads/AdPlacement.h"
#include "services/rules/analytics/MarketingAnalytics.h"
#include "services/rules/analytics/StatsEventReporter.h"

namespace hearth {

namespace {

constexpr const char* CooldownKey = "InterstitialCooldownTime";  // server time

}  // namespace

InterstitialAdController::InterstitialAdController()
    : unit_(AdKind::Interstitial, ServiceKeys::Get().interstitialAdUnit) {
    AdEvents& events = OutsideServices::Get().ads->interstitial;
    events.Hidden.Add(this, &InterstitialAdController::OnHidden);
    // A failed showing costs no cooldown and sends no statistics from here.
    events.DisplayFailed.Add([this](const AdReport&) { std::exchange(pending_, nullptr)(false); });
    unit_.Load();
}

void InterstitialAdController::ShowInterstitial(AdPlacementKind placement, Callback<void(bool)> onDone,
                                                bool checkNetwork) {
    // Checked before the network, so a player who is to see no ads isn't shown the message about
    // the connection.
    if (!GameSettings::IsInterstitialEnabled ||
        GameRegister::Get<PlayerProfile>().Level() < GameSettings::InterstitialLevelStart)
        return onDone(false);
    if (checkNetwork && !GameRegister::Get<NetworkMonitor>().IsServerReachable()) {
        PurchaseErrorMessages::ShowInternetRequired();
        return onDone(false);
    }
    const bool isReady = unit_.IsReady(), isCooldownPassed = IsCooldownPassed();
    MobileLogger::Log(Format("Try ShowInterstitial: placement={0}, ready: {1}, cooldown passed: {2}",
                             AdPlacement::Name(placement), isReady, isCooldownPassed),
                      true);
    if (!isReady || !isCooldownPassed) return onDone(false);
    // Stored before Show, since a throw there raises DisplayFailed before Show returns.
    pending_ = std::move(onDone);
    unit_.Show(AdPlacement::Name(placement));
}

void InterstitialAdController::OnHidden(const AdReport& report) {
    GameRegister::Get<StatsEventReporter>().SendEvent("Interstitial", {{"PlacementName", report.placement}});
    MarketingAnalytics::SendInterstitialEvent(report.placement);
    // The cooldown counts from the closing, and is set before the callback, which may ask for the
    // next ad.
    PushCooldown(GameSettings::InterstitialCooldownAfterInterstitial);
    std::exchange(pending_, nullptr)(true);
}

bool InterstitialAdController::IsCooldownPassed() const {
    const Preferences& preferences = Preferences::Get();
    // The end itself still counts as waiting: with 1300 stored, a time of 1300 gives false and
    // 1301 gives true.
    return !preferences.Has(CooldownKey) || preferences.Int(CooldownKey) < GameRegister::Get<ServerClock>().Now();
}

void InterstitialAdController::PushCooldown(int seconds) {
    const auto end = static_cast<std::int32_t>(GameRegister::Get<ServerClock>().Now() + seconds);
    Preferences& preferences = Preferences::Get();
    // With 1300 stored and a time of 1000, 200 more seconds give 1200 and change nothing; 400 give
    // 1400, which is saved.
    if (end <= preferences.Int(CooldownKey)) return;
    preferences.SetInt(CooldownKey, end);
    preferences.Save();
}

}  // namespace hearth
