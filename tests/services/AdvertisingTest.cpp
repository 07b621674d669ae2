/*
 * Drives AdvertisingBehaviour against a local advertisement service in simulated time, without a
 * real network or waiting. The tests fail, delay or replace that service and look at which
 * callbacks come. Each answer is appended to `told` as "yes " or "no ", so one comparison checks
 * their number and their order. A test that puts another service into OutsideServices does so
 * before Begin(), and must not use `mediation` afterwards, which refers to the one replaced.
 */
#include <gtest/gtest.h>

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"
#include "engine/base/Error.h"
#include "engine/base/Text.h"
#include "engine/system/outside/LocalAdMediation.h"
#include "engine/system/outside/OutsideServices.h"
#include "notices/LoadingOverlay.h"
#include "services/rules/ads/AdvertisingBehaviour.h"
#include "services/rules/ads/InterstitialAdController.h"
#include "services/rules/ads/TrackingConsent.h"
#include "tests/engine/frame/TestEngine.h"
#include "tests/engine/system/ScriptedDevice.h"
#include "tests/engine/system/TestFolder.h"

namespace hearth {
namespace {

struct AdvertisingTest : testing::Test, TestFolder, TestEngine {
    // The bases and the members are built before this body runs, so the folder and the engine are
    // there when the register is asked for `ads`.
    AdvertisingTest() { GameRegister::Get<ServerClock>().SetServerTime(1'800'000'000); }

    void Begin() {
        ads.InitAndShowGdprOverlays([this] { ++readies; });
        engine.RunFor(2);
    }
    void Show() {
        ads.ShowRewardedVideo(AdPlacementKind::EnergyAds,
                              [this](bool isRewarded) { told += isRewarded ? "yes " : "no "; });
    }
    // Closes the video after so many seconds, even if none was opened, and gives the answer
    // another second to arrive. Emptying `told` makes each result hold only its own answers: a
    // video that answered twice would give two words.
    std::string Watch(double seconds) {
        Show();
        engine.RunFor(seconds);
        mediation.Close();
        engine.RunFor(1);
        return std::exchange(told, {});
    }

    ScriptedDevice& device = ScriptedDevice::Use();
    LocalAdMediation& mediation = OutsideServices::Local<LocalAdMediation>();
    AdvertisingBehaviour& ads = GameRegister::Get<AdvertisingBehaviour>();
    int readies = 0;
    std::string told;
};

TEST_F(AdvertisingTest, TheStartIsToldOnceThatItMayGoOn) {
    Begin();
    EXPECT_EQ(readies, 1);
    // This callback adds 10 and the first adds 1, so a wrong sum tells which of them ran: 2 would
    // be the first one twice, 11 the late one.
    ads.InitAndShowGdprOverlays([this] { readies += 10; });
    mediation.Started.Raise();
    engine.RunFor(20);
    EXPECT_EQ(readies, 1);
}

TEST_F(AdvertisingTest, AServiceThatNeverStartsHoldsTheGameForTenSeconds) {
    struct Silent : LocalAdMediation {
        void Start(const std::string&, bool) override {}
    };
    OutsideServices::Get().ads = std::make_unique<Silent>();
    Begin();
    // Begin() has used 2 seconds, so this stops at 9.9, just before the limit, and the next step
    // at 10.1, just behind it.
    engine.RunFor(7.9);
    EXPECT_EQ(readies, 0);
    engine.RunFor(0.2);
    EXPECT_EQ(readies, 1);
    OutsideServices::Get().ads->Started.Raise();  // better late than never
    engine.RunFor(1);
    EXPECT_TRUE(ads.IsRewardedVideoAvailable());
    EXPECT_EQ(readies, 1);
}

TEST_F(AdvertisingTest, AServiceThatFailsHoldsNobody) {
    struct Broken : LocalAdMediation {
        void Start(const std::string&, bool) override { throw Error("no such service"); }
    };
    OutsideServices::Get().ads = std::make_unique<Broken>();
    ads.InitAndShowGdprOverlays([this] { ++readies; });
    // The answer is there before any time has passed, so the exception must not leave Start's
    // caller. The 20 seconds that follow go beyond the limit of ten, which must not call a second
    // time.
    EXPECT_EQ(readies, 1);
    engine.RunFor(20);
    EXPECT_EQ(readies, 1);
}

// It may choose advertisements from its very first call on.
TEST_F(AdvertisingTest, TheServiceKnowsWhatThePlayerAllowsBeforeItStarts) {
    // Both calls write into one text, so the comparison proves their order and also that the
    // decision is told just once before the start.
    struct Listening : LocalAdMediation {
        void SetTrackingAllowed(bool isAllowed) override { heard += isAllowed ? "yes " : "no "; }
        void Start(const std::string&, bool) override { heard += "start "; }
        std::string heard;
    };
    OutsideServices::Get().ads = std::make_unique<Listening>();
    const std::string& heard = OutsideServices::Local<Listening>().heard;
    GameRegister::Get<TrackingConsent>().Decide(false);
    Begin();
    EXPECT_EQ(heard, "no start ");
    GameRegister::Get<TrackingConsent>().Decide(true);  // in the settings
    EXPECT_EQ(heard, "no start yes ");
}

TEST_F(AdvertisingTest, ABannerThatIsAskedForTooEarlyComesWithItsService) {
    // Nothing has started yet, so the wish has to be kept and carried out once the service is
    // there.
    ads.ShowBanner(true);
    Begin();
    EXPECT_TRUE(mediation.isBannerShown);
    ads.ShowBanner(false);
    EXPECT_FALSE(mediation.isBannerShown);
}

TEST_F(AdvertisingTest, AVideoAnswersOnceWhateverBecomesOfIt) {
    mediation.Opened.Add([](const LocalAdMediation::ShownAd&) {});  // somebody closes it
    EXPECT_EQ(Watch(1), "no ");                                     // nothing has started
    Begin();
    // Breaking off after 2 seconds must leave no trace: no placement is noted and no pause between
    // interstitials begins. After 6 seconds the reward is earned, and both happen.
    EXPECT_EQ(Watch(2), "no ");
    EXPECT_EQ(ads.GetRewardPlacementName(), "");
    EXPECT_TRUE(ads.Interstitial()->IsCooldownPassed());
    EXPECT_EQ(Watch(6), "yes ");
    EXPECT_EQ(ads.GetRewardPlacementName(), "EnergyAds");
    EXPECT_FALSE(ads.Interstitial()->IsCooldownPassed());
    // Counts the displays that are still to fail, so it spoils the next video and leaves the one
    // after it alone.
    mediation.failingDisplays = 1;
    EXPECT_EQ(Watch(6), "no ");
    EXPECT_EQ(Watch(6), "yes ") << "another one was loaded";
    device.isOnline = false;
    EXPECT_EQ(Watch(6), "no ");
}

// A real one takes seconds until its picture is there, and some until it says that it was closed.
TEST_F(AdvertisingTest, ASecondTapTakesNothingFromTheVideoUnderWay) {
    Begin();
    for (const double wayToPicture : {0.0, 5.0, 20.0}) {
        mediation.secondsToAppear = wayToPicture;
        for (double pause = 0; pause < wayToPicture + 5; pause += 1) {
            SCOPED_TRACE(Format("{0} s after the first, whose picture takes {1} s", pause, wayToPicture));
            Show();
            engine.RunFor(pause);
            // The overlay is held until the picture appears, but for 15 seconds at most: with a
            // picture that takes 20, it is up at 14 and gone at 15. Without any time passed it is
            // still up even if the picture takes none, hence the second condition.
            EXPECT_EQ(GameRegister::Get<LoadingOverlay>().IsHeld(), pause < std::min(wayToPicture, 15.0) || pause == 0);
            Show();
            // Together with the pause this always makes wayToPicture + 7 seconds after the first
            // request. With a way of 5 and a pause of 3 it runs 9 more, 12 in all. The second
            // request is refused at once, so its "no " stands before the "yes " of the first.
            engine.RunFor(wayToPicture + 7 - pause);
            EXPECT_EQ(std::exchange(told, {}), "no yes ");
        }
    }
    // Asks for another video from within the reward of the first, which is still under way and so
    // refuses it. The picture still takes the 20 seconds set in the last round, hence 20 + 7 for
    // the whole.
    mediation.rewarded.RewardReceived.Add([this](const AdReport&) { Show(); });
    EXPECT_EQ(Watch(27), "no yes ");
}

TEST_F(AdvertisingTest, WhatWasEarnedStaysEarnedWhenTheVideoBreaksOff) {
    Begin();
    for (const bool isEarned : {false, true}) {
        Show();
        engine.RunFor(1);
        if (isEarned) mediation.rewarded.RewardReceived.Raise({.placement = "EnergyAds"});
        mediation.rewarded.DisplayFailed.Raise({});
        EXPECT_EQ(std::exchange(told, {}), isEarned ? "yes " : "no ");
        // Gives the local service time to be done with the video it was showing, before the next
        // round asks for one.
        engine.RunFor(10);
    }
}

// Else nobody would see one again in this run, and the board would wait for ever.
TEST_F(AdvertisingTest, AVideoThatNeverEndsMakesRoomForTheNext) {
    struct Forgetful : LocalAdMediation {
        void Show(AdKind kind, const std::string& unit, const std::string& placement) override {
            if (mood == "fails") throw Error("no screen");
            if (mood == "works") LocalAdMediation::Show(kind, unit, placement);
        }
        std::string mood;
    };
    // OutsideServices owns the object from the reset on. The reference is kept only to change the
    // mood between videos.
    Forgetful& service = *new Forgetful;
    OutsideServices::Get().ads.reset(&service);
    Begin();
    for (const char* const mood : {"forgets", "fails", "works"}) {
        service.mood = mood;
        Show();
        // A service that throws lets go of the overlay within Show() itself. The silent one holds
        // it, and the 20 seconds that follow are enough for the behaviour to give up and take the
        // next request.
        EXPECT_EQ(GameRegister::Get<LoadingOverlay>().IsHeld(), service.mood != "fails");
        engine.RunFor(20);
    }
    EXPECT_EQ(told, "no no yes ");
}

TEST_F(AdvertisingTest, AsksForAdsLessAndLessOften) {
    Begin();
    mediation.secondsToLoad = 0;
    std::vector<double> failures;
    const double start = Clock::Get().UnscaledTime();
    mediation.rewarded.LoadFailed.Add(
        [&](const AdReport&) { failures.push_back(std::round(Clock::Get().UnscaledTime() - start)); });
    std::vector<bool> heard;
    ads.AddCallbackOnRewardedVideoAvailable([&](bool isAvailable) { heard.push_back(isAvailable); });

    mediation.failingLoads = 8;
    mediation.Load(AdKind::Rewarded, "00000000000000a1");
    engine.RunFor(300);
    // The waits are 2, 4, 8, 16 and 32 seconds and then stay at 64: 62 + 64 = 126, and 126 + 64 =
    // 190. Loading takes no time here, so these are the waits alone. The ninth try, at 190 + 64 =
    // 254, succeeds within the 300 seconds.
    EXPECT_EQ(failures, (std::vector<double>{0, 2, 6, 14, 30, 62, 126, 190}));
    EXPECT_EQ(heard.size(), 9u);
    EXPECT_TRUE(heard.back());
    failures.clear();
    mediation.failingLoads = 2;
    mediation.Load(AdKind::Rewarded, "00000000000000a1");
    engine.RunFor(10);
    EXPECT_EQ(failures.at(1) - failures.at(0), 2) << "a success begins anew";
}

TEST_F(AdvertisingTest, BetweenQuestsOnlyWhoMaySeesOne) {
    Begin();
    const auto show = [&] {
        ads.Interstitial()->ShowInterstitial(AdPlacementKind::QuestStageInterstitial,
                                             [this](bool wasShown) { told += wasShown ? "yes " : "no "; });
        engine.RunFor(7);
        return std::exchange(told, {});
    };
    PlayerProfile& profile = GameRegister::Get<PlayerProfile>();
    profile.SetLevel(3);
    EXPECT_EQ(show(), "no ");
    GameSettings::IsInterstitialEnabled = true;
    profile.SetLevel(2);
    EXPECT_EQ(show(), "no ");
    profile.SetLevel(3);
    EXPECT_EQ(show(), "yes ");
    // The last show() ran 7 seconds, so at most 87 have passed since the advertisement, which is
    // still less than 90.
    engine.RunFor(80, 0.1);
    EXPECT_EQ(show(), "no ");  // 90 seconds after the last
    ads.Interstitial()->PushCooldown(1);
    engine.RunFor(5, 0.1);
    // A display that failed begins no pause, so the next request, only 7 seconds later, is
    // granted.
    mediation.failingDisplays = 1;
    EXPECT_EQ(show(), "no ");
    EXPECT_EQ(show(), "yes ");
    // The setting is static and would otherwise reach the tests that run after this one.
    GameSettings::IsInterstitialEnabled = false;
}

// A rewarded video earns more time without them than one of them does.
TEST_F(AdvertisingTest, AShortPauseLeavesALongerOneAsItIs) {
    Begin();
    InterstitialAdController& between = *ads.Interstitial();
    between.PushCooldown(180);
    between.PushCooldown(90);
    // Had 90 replaced 180, the pause would be over by now. Had they been added up to 270, it would
    // still last at 185, where the end is expected.
    engine.RunFor(170, 0.1);
    EXPECT_FALSE(between.IsCooldownPassed());
    engine.RunFor(15, 0.1);
    EXPECT_TRUE(between.IsCooldownPassed());
}

}  // namespace
}  // namespace hearth
