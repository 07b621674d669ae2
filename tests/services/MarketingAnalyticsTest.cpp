#include "services/rules/analytics/MarketingAnalytics.h"

#include <gtest/gtest.h>

#include <functional>

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "core/logging/AnalyticsService.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/system/outside/LocalServices.h"
#include "engine/system/outside/OutsideServices.h"
#include "services/rules/analytics/InstallAttributionBehaviour.h"
#include "tests/engine/frame/TestEngine.h"
#include "tests/engine/system/TestFolder.h"

namespace hearth {
namespace {

struct MarketingAnalyticsTest : testing::Test, TestFolder, TestEngine {
    // What each of the three was told since the last call: the social network, analytics, the attribution.
    std::string Told() {
        // Each event is written as its name, then ",key=value" for each parameter, then a space.
        // The three receivers are parted by "| ", so "| | " means that nobody was told anything.
        std::string text;
        const auto add = [&](const std::string& name, const auto& parameters, const auto& toText) {
            text += name;
            for (const auto& [key, value] : parameters) text += "," + key + "=" + toText(value);
            text += " ";
        };
        // A value of the first two receivers is a variant, so it has to be visited to become text.
        // The attribution gets plain strings and needs no such step.
        const auto number = [](const auto& value) {
            return std::visit([](const auto& held) { return TextValue(held).ToText(); }, value);
        };
        for (const SentEvent& event : std::exchange(OutsideServices::Local<LocalSocialNetwork>().sent, {}))
            add(event.name, event.parameters, number);
        text += "| ";
        for (const SentEvent& event : std::exchange(OutsideServices::Local<LocalAnalytics>().sent, {}))
            add(event.name, event.parameters, number);
        text += "| ";
        for (const auto& [name, parameters] : std::exchange(OutsideServices::Local<LocalInstallAttribution>().sent, {}))
            add(name, parameters, [](const std::string& value) { return value; });
        return text;
    }
};

TEST_F(MarketingAnalyticsTest, EachMomentReachesWhoCountsIt) {
    using namespace MarketingAnalytics;
    GameSettings::FbTrackAllStatistic = GameSettings::FirebaseTrackAllStatistic = true;
    // Asking for the service is what brings it into being. It has to exist before the engine runs,
    // or the first moments below would still be waiting in it when they are compared.
    GameRegister::Get<AnalyticsService>();
    GameRegister::Get<InstallAttributionBehaviour>().Start();
    engine.RunFor(0.1);
    const auto all = [](const std::string& names) { return names + "| " + names + "| " + names; };
    // For the events that the social network isn't told: its part, before the first bar, stays
    // empty.
    const auto counters = [](const std::string& names) { return "| " + names + "| " + names; };
    // All three are called for each level, as they choose by themselves what to send. Level 8
    // gives only the general event, 7 and 10 also one with their number, and 10 has it just once.
    const auto levelUp = [](int level) {
        SendLevelUpEvent(level);
        SendLevelUpMultiplesOfFiveEvent(level);
        SendSpecificLevelUpEvent(level);
    };
    // A total of 10 is a mark of its own and a multiple of both 5 and 10, which makes three
    // events. 15 is a multiple of 5 only and makes one, and 7 makes none.
    const auto watched = [](int total) {
        SendAdWatchedTotalCountEvent(total);
        SendAdWatchedMultiplesOfTimeEvent(total);
    };
    const std::pair<std::function<void()>, std::string> moments[] = {
        {[&] { levelUp(8); }, all("level_up,level=8 ")},
        {[&] { levelUp(7); }, all("level_up,level=7 level_7 ")},
        {[&] { levelUp(10); }, all("level_up,level=10 level_10 ")},
        {[&] { watched(10); }, counters("ad_watched_10 ad_watched_every_5 ad_watched_every_10 ")},
        {[&] { watched(15); }, counters("ad_watched_every_5 ")},
        {[&] { watched(7); }, counters("")},
        {[] { SendAdWatchedEvent("MarathonAds"); },
         "fb_ad_watched,ad_type=marathon_ads | ad_watched,ad_type=marathon_ads | ad_watched,ad_type=marathon_ads "},
        {[] { SendInterstitialEvent("DefaultBanner"); }, all("interstitial_watched,ad_type=unknown ")},
        {[] { SendSessionCountMoreEvent(6); }, counters("session_2_more session_3_more session_5_more ")},
        {[] { SendSessionCountMoreEvent(1); }, counters("")},
        {[] { SendDayRetentionEvent(7); }, all("d7_retention ")},
        {[] { SendDayRetentionEvent(3); }, all("")},
        {[] { SendSpentTimeEvent(30); }, counters("spent_time_30m ")},
        {[] {
             // Only the first award of stars is counted, so the value is 5 and not 5 + 6 = 11, and
             // the energy before it is passed over.
             SendEarnStarsFromAwards({{.assetKind = AssetKind::ENERGY, .count = 9},
                                      {.assetKind = AssetKind::STARS, .count = 5},
                                      {.assetKind = AssetKind::STARS, .count = 6}});
         },
         "earn_virtual_currency,virtual_currency_name=STARS,value=5 | "
         "earn_virtual_currency,virtual_currency_name=STARS,value=5 | "
         "earn_virtual_currency,value=5,virtual_currency_name=STARS "},
    };
    for (const auto& [happen, told] : moments) {
        happen();
        EXPECT_EQ(Told(), told);
    }
    // The two switches silence the social network and analytics. The attribution doesn't depend on
    // them and still hears of the day.
    GameSettings::FbTrackAllStatistic = GameSettings::FirebaseTrackAllStatistic = false;
    SendDayRetentionEvent(1);
    EXPECT_EQ(Told(), "| | d1_retention ");
    GameSettings::FbTrackAllStatistic = GameSettings::FirebaseTrackAllStatistic = true;
}

// Also what nobody counts.
TEST_F(MarketingAnalyticsTest, EachMomentStandsInTheLog) {
    std::string said;
    // Declared after `said`, so it stops listening before the text it writes to is gone.
    const LogListener listener([&](const LogLine& line) { said += line.message + "\n"; });
    MarketingAnalytics::SendLevelUpEvent(8);
    MarketingAnalytics::SendLevelUpMultiplesOfFiveEvent(8);
    MarketingAnalytics::SendSessionCountMoreEvent(1);
    MarketingAnalytics::SendEarnVirtualCurrencyEvent("STARS", 5);
    MarketingAnalytics::SendSpendVirtualCurrencyEvent("pass", "CREDITS", 9);
    EXPECT_EQ(said,
              "--- SendLevelUpEvent, level: 8\n"
              "--- SendLevelUpMultiplesOfFiveEvent, level: 8\n"
              "=000= Try SendSessionEvent, sessionCount: 1\n"
              "--- SendEarnVirtualCurrencyEvent, currencyName: STARS, value: 5\n"
              "--- SendSpendVirtualCurrencyEvent, itemName: pass, currencyName: CREDITS, value: 9\n");
}

TEST_F(MarketingAnalyticsTest, WhatIsSaidBeforeAServiceIsReadyIsKept) {
    AnalyticsService& service = GameRegister::Get<AnalyticsService>();
    service.LogEvent("first");
    // The report holds the message of the error, "lost", and not the words given with it.
    service.LogException("while loading", Error("lost"));
    service.LogEvent("second");
    std::string tokens;
    const auto hear = [&](const std::string& token) { tokens += token + " "; };
    service.WhenTokenReady(hear);
    EXPECT_EQ(Told(), "| | ");
    EXPECT_EQ(tokens, "");
    engine.RunFor(0.1);
    EXPECT_EQ(Told(), "| first second | ");
    EXPECT_EQ(OutsideServices::Local<LocalCrashReports>().reports, std::vector<std::string>{"lost"});
    // The token is known by now, so this second listener is called at once. The first was called
    // when the token came, which makes two "local ".
    service.WhenTokenReady(hear);
    EXPECT_EQ(std::exchange(tokens, {}), "local local ");
    // Repeating the known token tells nobody anything. A different one goes to both listeners.
    for (const char* token : {"local", "new"}) OutsideServices::Get().push->TokenReceived.Raise(token);
    EXPECT_EQ(tokens, "new new ") << "also who had the old one at once";
}

TEST_F(MarketingAnalyticsTest, ALinkThatOpenedTheGameIsRemembered) {
    InstallAttributionBehaviour& attribution = GameRegister::Get<InstallAttributionBehaviour>();
    // Sent before the start, it has to be kept, and goes out within Start() without any time
    // passing.
    attribution.SendEvent("early");
    attribution.Start();
    EXPECT_EQ(Told(), "| | early ");
    InstallAttribution& service = *OutsideServices::Get().attribution;
    service.OpenedByLink.Raise(R"({"deep_link_value": "hearth://gift"})");
    // Data without the link, with a number in its place, of another shape or no JSON at all must
    // neither throw nor wipe out the link that is remembered.
    for (const char* other : {R"({"campaign": "x"})", R"({"deep_link_value": 5})", "[]", "no json"})
        service.OpenedByLink.Raise(other);
    EXPECT_EQ(attribution.ReferenceLink, "hearth://gift");
}

}  // namespace
}  // namespace hearth
