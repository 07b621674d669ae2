/*
 * Turns moments of play into named events for the social network, the game's analytics and the
 * attribution service. Each public function writes a line to the log, then decides inside a
 * protected call whether the moment counts and who hears of it. Two game settings switch the first
 * two receivers; attribution is not switched here. Nothing is remembered between calls, so the
 * same number handed in twice sends its event twice.
 */
#include "services/rules/analytics/MarketingAnalytics.h"

#include <algorithm>
#include <array>

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "core/logging/AnalyticsService.h"
#include "core/logging/MobileLogger.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/system/outside/OutsideServices.h"
#include "services/rules/ads/AdPlacement.h"
#include "services/rules/analytics/InstallAttributionBehaviour.h"

namespace hearth::MarketingAnalytics {

namespace {

void ToSocialNetwork(const std::string& name, const AnalyticsParameters& parameters = {}) {
    if (GameSettings::FbTrackAllStatistic) OutsideServices::Get().social->LogEvent(name, parameters);
}

void ToAnalytics(const std::string& name, const AnalyticsParameters& parameters = {}) {
    if (GameSettings::FirebaseTrackAllStatistic) GameRegister::Get<AnalyticsService>().LogEvent(name, parameters);
}

// Attribution takes only texts, so each value is turned into one whatever type it holds: a level
// of 12 travels as "12". Events sent before that service has started are held by its behaviour and
// not lost.
void ToAttribution(const std::string& name, const AnalyticsParameters& parameters = {}) {
    std::map<std::string, std::string> texts;
    for (const auto& [key, value] : parameters)
        texts[key] = std::visit([](const auto& held) { return TextValue(held).ToText(); }, value);
    GameRegister::Get<InstallAttributionBehaviour>().SendEvent(name, texts);
}

// The order matters when something throws: the receivers after the failing one don't get the
// event, since the caller's Try() surrounds all three.
void ToAll(const std::string& name, const AnalyticsParameters& parameters = {}) {
    ToSocialNetwork(name, parameters);
    ToAnalytics(name, parameters);
    ToAttribution(name, parameters);
}

// The social network hears of moments that others pay for, not of mere counts.
void ToCounters(const std::string& name) {
    ToAnalytics(name);
    ToAttribution(name);
}

// Keeps a std::exception from reaching the game code that reported the moment. It goes to
// analytics under the name "try " plus the operation, and to the log.
template <class Send>
void Try(const char* operation, Send send) {
    try {
        send();
    } catch (const std::exception& error) {
        GameRegister::Get<AnalyticsService>().LogException(std::string("try ") + operation, error);
        LogException(error, operation);
    }
}

// Also what then isn't counted stands in the log.
template <class Send>
void Report(const char* operation, const std::string& what, Send send) {
    LogMessage(Format("--- {0}, {1}", operation, what));
    Try(operation, send);
}

template <class List>
bool Has(const List& list, int value) {
    return std::ranges::find(list, value) != std::end(list);
}

// The events carry the type that belongs to the placement; the name of the placement itself goes
// only into the log line.
AnalyticsParameters AdType(const std::string& placementName) {
    return {{"ad_type", std::string(AdPlacement::GetAdType(placementName))}};
}

}  // namespace

void SendLevelUpEvent(int level) {
    Report("SendLevelUpEvent", Format("level: {0}", level),
           [&] { ToAll("level_up", {{"level", std::int64_t{level}}}); });
}

// Level 10 sends "level_10", level 11 sends nothing. The levels of SendSpecificLevelUpEvent() are
// no multiples of five, so the two can both be called for one level without sending the same event
// twice.
void SendLevelUpMultiplesOfFiveEvent(int level) {
    Report("SendLevelUpMultiplesOfFiveEvent", Format("level: {0}", level), [&] {
        if (level % 5 == 0) ToAll(Format("level_{0}", level));
    });
}

void SendSpecificLevelUpEvent(int level) {
    static constexpr std::array specific{6, 7};
    Report("SendSpecificLevelUpEvent", Format("level: {0}", level), [&] {
        if (Has(specific, level)) ToAll(Format("level_{0}", level));
    });
}

void SendSpentTimeEvent(int minutes) {
    Report("SendSpentTimeEvent", Format("minutes: {0}", minutes),
           [&] { ToCounters(Format("spent_time_{0}m", minutes)); });
}

void SendSessionCountMoreEvent(int sessionCount) {
    LogMessage(Format("=000= Try SendSessionEvent, sessionCount: {0}", sessionCount));
    Try("SendSessionCountMoreEvent", [&] {
        // The bounds add up: a count of 5 sends "session_2_more", "session_3_more" and
        // "session_5_more", and a count of 1 sends nothing. Every later call sends the reached
        // ones again.
        for (const int bound : {2, 3, 5, 10})
            if (sessionCount >= bound) ToCounters(Format("session_{0}_more", bound));
    });
}

void SendDayRetentionEvent(int dayFromRegistration) {
    static constexpr std::array counted{1, 2, 7};
    Report("SendDayRetentionEvent", Format("dayFromReg: {0}", dayFromRegistration), [&] {
        // Only the listed days count: day 7 sends "d7_retention", day 3 nothing.
        if (Has(counted, dayFromRegistration)) ToAll(Format("d{0}_retention", dayFromRegistration));
    });
}

void SendAdWatchedEvent(const std::string& placementName) {
    Report("SendAdWatchedEvent", Format("placementName: {0}", placementName), [&] {
        // Spelled out instead of using ToAll(), because the social network knows this event by
        // another name.
        ToSocialNetwork("fb_ad_watched", AdType(placementName));
        ToAnalytics("ad_watched", AdType(placementName));
        ToAttribution("ad_watched", AdType(placementName));
    });
}

void SendAdWatchedTotalCountEvent(int totalAdsViewsCount) {
    static constexpr std::array counted{5, 10, 20, 30, 40, 50, 100, 200};
    Report("SendAdWatchedTotalCountEvent", Format("totalAdsViewsCount: {0}", totalAdsViewsCount), [&] {
        // The total must match exactly, so this has to be called for each view: a total that jumps
        // from 4 to 6 never sends "ad_watched_5".
        if (Has(counted, totalAdsViewsCount)) ToCounters(Format("ad_watched_{0}", totalAdsViewsCount));
    });
}

void SendAdWatchedMultiplesOfTimeEvent(int totalAdsViewsCount) {
    Report("SendAdWatchedMultiplesOfTimeEvent", Format("totalAdsViewsCount: {0}", totalAdsViewsCount), [&] {
        for (const int step : {5, 10})
            if (totalAdsViewsCount > 0 && totalAdsViewsCount % step == 0)
                ToCounters(Format("ad_watched_every_{0}", step));
    });
}

void SendInterstitialEvent(const std::string& placementName) {
    Report("SendInterstitialEvent", Format("placementName: {0}", placementName),
           [&] { ToAll("interstitial_watched", AdType(placementName)); });
}

void SendEarnVirtualCurrencyEvent(const std::string& currencyName, int value) {
    Report("SendEarnVirtualCurrencyEvent", Format("currencyName: {0}, value: {1}", currencyName, value), [&] {
        ToAll("earn_virtual_currency", {{"virtual_currency_name", currencyName}, {"value", std::int64_t{value}}});
    });
}

void SendSpendVirtualCurrencyEvent(const std::string& itemName, const std::string& currencyName, int value) {
    Report("SendSpendVirtualCurrencyEvent",
           Format("itemName: {0}, currencyName: {1}, value: {2}", itemName, currencyName, value), [&] {
               ToAll(
                   "spend_virtual_currency",
                   {{"item_name", itemName}, {"virtual_currency_name", currencyName}, {"value", std::int64_t{value}}});
           });
}

void SendEarnStarsFromAwards(const std::vector<GenericAwardStructure>& awards) {
    // The search stops at the first match: with awards of 5 and 3 stars the event says 5. Without
    // stars nothing is sent or logged.
    const auto stars = std::ranges::find(awards, AssetKind::STARS, &GenericAwardStructure::assetKind);
    if (stars != awards.end()) SendEarnVirtualCurrencyEvent("STARS", stars->count);
}

}  // namespace hearth::MarketingAnalytics
