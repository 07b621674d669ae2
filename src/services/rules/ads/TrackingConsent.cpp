/*
 * Keeps the player's yes or no to tracking in the preferences and passes it on. Decide saves
 * first, then tells the social network, the log and the statistics, and raises Decided last, so
 * listeners that call Answer find the new choice.
 */
#include "services/rules/ads/TrackingConsent.h"

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/system/Preferences.h"
#include "engine/system/outside/OutsideServices.h"
#include "services/rules/analytics/StatsEventReporter.h"

namespace hearth {

namespace {

constexpr const char* DecisionKey = "AdvertisingConsent";

}  // namespace

std::optional<bool> TrackingConsent::Answer() const {
    // Not asked yet is kept apart from a no.
    if (!Preferences::Get().Has(DecisionKey)) return std::nullopt;
    return Preferences::Get().Text(DecisionKey) == "yes";
}

void TrackingConsent::Decide(bool isAllowed) {
    Preferences::Get().SetText(DecisionKey, isAllowed ? "yes" : "no");
    Preferences::Get().Save();
    // Stays false when the call throws; it is reported, but doesn't alter the stored answer.
    bool result = false;
    // The player's answer holds, whatever the network makes of it.
    Guard([&] { result = OutsideServices::Get().social->SetTrackingAllowed(isAllowed); },
          [] { return "the social network hears of the consent"; });
    LogMessage(Format("GdprPopup {0}, try set AdvertiserTrackingEnabled = {1}, result: {2}",
                      isAllowed ? "Accept" : "Decline", isAllowed ? "true" : "false", result));
    GameRegister::Get<StatsEventReporter>().SendEvent(
        StatsEventReporter::ConsentDecision, {{"setAdsTrackingResult", result}, {"ver", GameSettings::AppVersion()}});
    Decided.Raise();
}

}  // namespace hearth
