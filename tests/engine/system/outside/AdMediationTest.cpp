/*
 * Drives the local ad mediation through loading, showing and closing, and compares the events it
 * raises, joined into one string, with the expected order. The fixture's helpers make a call, let
 * the engine run for some seconds and return what was told meanwhile. A listener fails the test if
 * an event arrives while the call itself is still running.
 */
#include <gtest/gtest.h>

#include "engine/system/outside/LocalAdMediation.h"
#include "engine/system/outside/OutsideServices.h"
#include "tests/engine/frame/TestEngine.h"
#include "tests/engine/system/ScriptedDevice.h"

namespace hearth {
namespace {

// The game grants rewards by the order of these events, so it is the order that counts.
struct AdMediationTest : testing::Test {
    AdMediationTest() {
        const auto hear = [this](Event<const AdReport&>& event, const char* name) {
            event.Add([this, name](const AdReport& report) {
                EXPECT_FALSE(isCalling) << name << " came from inside the call";
                told += std::string(name) + (report.error.empty() ? "" : "(" + report.error + ")") + " ";
                placement = report.placement;
            });
        };
        hear(ads.rewarded.Loaded, "loaded");
        hear(ads.rewarded.LoadFailed, "no-load");
        hear(ads.rewarded.Displayed, "displayed");
        hear(ads.rewarded.DisplayFailed, "no-display");
        hear(ads.rewarded.RevenuePaid, "paid");
        hear(ads.rewarded.RewardReceived, "reward");
        hear(ads.rewarded.Hidden, "hidden");
    }

    // Forgets earlier events first, so the result holds just those of this call and of the seconds
    // after it, run in steps of 0.1.
    template <class Call>
    std::string After(double seconds, Call call) {
        told.clear();
        isCalling = true;
        call();
        isCalling = false;
        run.engine.RunFor(seconds, 0.1);
        return told;
    }
    std::string Load() {
        return After(1, [&] { ads.Load(AdKind::Rewarded, "unit"); });
    }
    std::string Show(double seconds) {
        return After(seconds, [&] { ads.Show(AdKind::Rewarded, "unit", "EnergyAds"); });
    }

    TestEngine run;
    ScriptedDevice& device = ScriptedDevice::Use();
    LocalAdMediation& ads = OutsideServices::Local<LocalAdMediation>();
    std::string told, placement;
    bool isCalling = false;
};

TEST_F(AdMediationTest, TheGoodDayAndEveryBadOne) {
    EXPECT_EQ(Load(), "loaded ");
    EXPECT_EQ(Show(10), "displayed paid reward hidden ");
    EXPECT_EQ(placement, "EnergyAds");
    EXPECT_EQ(Show(10), "no-display(AdNotReady) ") << "one load is one showing";

    // The setting is used up by one load: the next fails for want of a network, and the one after
    // that succeeds.
    ads.failingLoads = 1;
    EXPECT_EQ(Load(), "no-load(NoFill) ");
    device.isOnline = false;
    EXPECT_EQ(Load(), "no-load(NetworkError) ");
    device.isOnline = true;
    EXPECT_EQ(Load(), "loaded ");
    ads.failingDisplays = 1;
    EXPECT_EQ(Show(10), "no-display(DisplayFailed) ");
}

TEST_F(AdMediationTest, ClosedEarlyThereIsNoRewardAlsoNotFromTheNextOne) {
    // With a listener on Opened the ad stays until Close is called. In the test above nobody
    // listens, and it hides by itself.
    ads.Opened.Add([](const LocalAdMediation::ShownAd&) {});  // a screen that closes it when the player does
    Load();
    EXPECT_EQ(Show(3), "displayed paid ");
    EXPECT_EQ(After(0.5, [&] { ads.Close(); }), "hidden ");
    Load();
    // The second showing begins 4.5 s after the first: 3 shown, 0.5 closing and 1 loading. A
    // countdown left over from the first would put a reward into these 4 seconds, before the
    // second has earned its own.
    EXPECT_EQ(Show(4), "displayed paid ") << "the first one's countdown ended meanwhile";
    EXPECT_EQ(After(2, [] {}), "reward ");
    EXPECT_EQ(After(1, [&] { ads.Close(); }), "hidden ");
}

TEST_F(AdMediationTest, StartsOnceAlsoOffline) {
    device.isOnline = false;
    int starts = 0;
    ads.Started.Add([&] { ++starts; });
    // Both starts fall into one call, before a frame has run. Started must not come from inside,
    // and afterwards it must have come once.
    After(1, [&] {
        ads.Start("key", false);
        EXPECT_EQ(starts, 0);
        ads.Start("key", false);
    });
    EXPECT_EQ(starts, 1);
}

}  // namespace
}  // namespace hearth
