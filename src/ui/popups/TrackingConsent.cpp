/*
 * Keeps the player's answer about advertising tracking as a text in the preferences, then passes
 * it to the social service, the log and the statistics. Only the presence of the key tells whether
 * an answer was given, so a refusal counts as decided just as much as a consent.
 */
#include "ui/popups/TrackingConsent.h"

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

bool TrackingConsent::IsDecided() {
    return Preferences::Get().Has(DecisionKey);
}

void TrackingConsent::Decide(bool isAllowed) {
    Preferences::Get().SetText(DecisionKey, isAllowed ? "yes" : "no");
    // Saved before the outside service is asked, so the stored answer doesn't depend on what that
    // call returns.
    Preferences::Get().Save();
    const bool result = OutsideServices::Get().social->SetTrackingAllowed(isAllowed);
    LogMessage(Format("GdprPopup {0}, try set AdvertiserTrackingEnabled = {1}, result: {2}",
                      isAllowed ? "Accept" : "Decline", isAllowed ? "true" : "false", result));
    GameRegister::Get<StatsEventReporter>().SendEvent(
        StatsEventReporter::ConsentDecision, {{"setAdsTrackingResult", result}, {"ver", GameSettings::AppVersion()}});
}

}  // namespace hearth
