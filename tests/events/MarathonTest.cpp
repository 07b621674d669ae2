/*
 * Plays a gift marathon through its window against the real server, with test purchases and local
 * ads. The fixture writes its own marathon tables, logs in and opens the board; leaving the board
 * then starts the marathon, and the tests tap whichever present comes first. They follow what was
 * given through the profile, the inbox and the window, while answers are late, requests are lost,
 * time runs out or an animation fails. The rule behind most of them is that a present comes
 * exactly once and that no window stays in the way.
 */
#include "board/rules/BoardController.h"
#include "board/screen/rewards/PurchaseRewardsPopup.h"
#include "economy/screen/TestPurchaseBox.h"
#include "engine/system/outside/LocalAdMediation.h"
#include "engine/system/outside/OutsideServices.h"
#include "events/rules/GiftMarathonService.h"
#include "events/screen/marathon/GiftMarathonPopup.h"
#include "events/screen/marathon/GiftMarathonStepPanel.h"
#include "events/screen/marathon/GiftMarathonStepsContent.h"
#include "events/screen/marathon/MarathonWays.h"
#include "protocol/record/ProfileRecords.h"
#include "services/rules/ads/AdvertisingBehaviour.h"
#include "tests/board/OnlineGame.h"
#include "tests/server/TestTables.h"
#include "ui/popups/Windows.h"

namespace hearth {
namespace {

// For nothing, for a video, for nothing, and for money.
const char* const FourSteps = R"(
    {"stepType": "RARE", "awards": "ENERGY:20"},
    {"stepType": "RARE", "awards": "CREDITS:3", "forAd": true},
    {"stepType": "EPIC", "awards": "STARS:7"},
    {"stepType": "LEGENDARY", "awards": "CREDITS:80, CHEST_1:1", "paymentId": "hearthfold.marathon.step.1"})";

// By default the marathon lasts a day, so it doesn't end during a test. Tests about its end pass
// fewer seconds, or move the clock.
struct Marathon : OnlineGame {
    explicit Marathon(int seconds = 86400, const std::string& steps = FourSteps) {
        OpenServerAgain([&] {
            // The steps are pasted between the brackets of the list, so they are given as objects
            // with commas between them and without brackets of their own.
            ReplaceFile(tables / "rules/marathons.json", R"([{"id": 1, "name": "porch", "seconds": )" +
                                                             std::to_string(seconds) + R"(, "steps": [)" + steps +
                                                             "]}]");
            ReplaceFile(tables / "configs/giftMarathons.json", R"([
                {"id": 1, "unlockTrigger": "Level:1", "marathonCooldown": 3600, "nextMarathonName": "porch", "visibleSteps": 3}])");
        });
        LogInAgain();
        GameRegister::Get<Ticker>().Add(ways);
        ways.Init();
        GameRegister::Get<AdvertisingBehaviour>().InitAndShowGdprOverlays(nullptr);
        OpenBoard();
        Run(2);
    }

    // The player goes home, where the first one begins.
    void Begin() {
        // The flag makes hiding the board ask for a marathon.
        window.Hide({.checksGiftMarathon = true});
        Run(3);
        // A failed assertion only leaves this method; the test that called it goes on.
        ASSERT_TRUE(popup.IsActiveAndEnabled());
    }
    // The present that is open.
    GiftMarathonStepPanel& First() const {
        // The order in which the panels are found doesn't matter, the lowest step wins. At least
        // one panel has to be there, as the result is dereferenced.
        Ref<GiftMarathonStepPanel> first;
        for (const auto& panel : popup.Object().GetAllBelow<GiftMarathonStepPanel>())
            if (!first || panel->StepIx() < first->StepIx()) first = panel;
        return *first;
    }
    void TapFirst() {
        // The button's middle is taken from its own box and then brought into the world, so the
        // tap hits it wherever the panel has moved.
        const RectTransform& button = First().Object().Find("Take")->Rect();
        Tap(button.ToWorld(button.LocalBox().Center()));
    }
    void WatchVideo() {
        Run(8);
        TapOn("CloseAd");
    }
    std::size_t ChestsInInbox() const {
        // Compares the items by the id of their resource, and counts entries of the inbox, not of
        // the board.
        return static_cast<std::size_t>(std::ranges::count(
            player.inbox, GameRegister::Get<ResourceManager>().GetItemByKey("CHEST_1")->id, &GridItem::itemId));
    }

    // These are bound before the constructor's body runs, which already needs the ways.
    MarathonWays& ways = GameRegister::Get<MarathonWays>();
    GiftMarathonService& service = GameRegister::Get<GiftMarathonService>();
    GiftMarathonPopup& popup = *Windows::Find<GiftMarathonPopup>();
};

TEST(Marathon, IsTakenToItsEnd) {
    Marathon game;
    game.Begin();
    const int energy = game.player.Energy(), credits = game.player.Credits(), stars = game.player.Stars();
    game.TapFirst();
    // This tap comes at once after the first and must take nothing: the energy rises by 20 only,
    // and step 2 is next, still untaken.
    game.TapFirst();
    game.Run(5);
    EXPECT_EQ(game.player.Energy(), energy + 20);
    EXPECT_EQ(game.First().StepIx(), 2);
    game.TapFirst();
    game.WatchVideo();
    game.Run(5);
    EXPECT_EQ(game.player.Credits(), credits + 3);
    const auto middle = [&] { return game.First().GetTransform().Position().x; };
    // Two panels are left, and they stand evenly around the middle at 540, so the first is 153 to
    // the left of it. When one is left, it stands at 540 itself.
    EXPECT_NEAR(middle(), 540 - 153, 1) << "one of two";
    game.TapFirst();
    game.Run(5);
    EXPECT_NEAR(middle(), 540, 1) << "the last one";
    EXPECT_EQ(game.player.Stars(), stars + 7);
    game.ExpectAtRest();

    game.TapFirst();
    game.Run(1);
    game.TapOn("Ok");  // it is a test purchase
    game.Run(8);
    EXPECT_FALSE(game.service.IsMarathonActive());
    ASSERT_TRUE(game.popup.IsActiveAndEnabled()) << "the end is celebrated";
    // The marathon is already over for the service, but the menu still shows the credits without
    // the 80.
    EXPECT_EQ(game.menu->topMenu->credits->GetText(), std::to_string(credits + 3)) << "it isn't taken yet";
    game.Tap({540, 960});
    // Again two taps at once, and the 80 may come only once.
    game.Tap({540, 960});
    game.Run(5);
    EXPECT_FALSE(game.popup.IsActiveAndEnabled());
    EXPECT_EQ(game.player.Credits(), credits + 3 + 80);
    EXPECT_EQ(game.ChestsInInbox(), 1u);
    EXPECT_FALSE(TestShell::Find("MarathonButton"));
    game.ExpectAtRest();
}

TEST(Marathon, BeginsWhenTheBoardIsGone) {
    Marathon game;
    game.window.Hide({.checksGiftMarathon = true});
    // Goes in small steps, for 5 seconds at most, and stops as soon as the window is there. A
    // single long run would miss a moment in which both are shown.
    for (int i = 0; i < 100 && !game.popup.IsActiveAndEnabled(); ++i) game.Run(0.05);
    EXPECT_TRUE(game.popup.IsActiveAndEnabled());
    EXPECT_FALSE(game.window.IsActiveAndEnabled());
}

// The store asks, and the player thinks until the marathon is over.
TEST(Marathon, WhatWasPaidForIsGivenLateToo) {
    Marathon game(60);
    game.Begin();
    const int credits = game.player.Credits();
    game.TapFirst();
    game.Run(5);
    game.TapFirst();
    game.WatchVideo();
    game.Run(5);
    game.TapFirst();
    game.Run(5);
    // What comes is told by the answer, whatever the window believed.
    MarathonStepStructure last = game.player.giftMarathon->visibleSteps.front();
    // This is a copy, so the profile keeps the real awards while the panel is made to promise 999.
    last.awards = {{.assetKind = AssetKind::CREDITS, .count = 999}};
    game.First().Init(last, true, nullptr);
    game.TapFirst();
    // The purchase is left unanswered for as long as the whole marathon lasts, so it is surely
    // over when the player agrees.
    game.Run(60);
    ASSERT_FALSE(game.service.IsMarathonActive());
    game.TapOn("Ok");
    game.Run(3);
    // From the video come 3 and from the purchase 80, so the 999 of the panel counted for nothing.
    EXPECT_EQ(game.player.Credits(), credits + 3 + 80);
    EXPECT_EQ(game.ChestsInInbox(), 1u);
    ASSERT_TRUE(Windows::IsOpen<PurchaseRewardsPopup>());
    EXPECT_EQ(Windows::Find<PurchaseRewardsPopup>()->rewardsPool->ActiveObjects().size(), 2u);
}

// A video outlasts the marathon, or the answer to a tap in its last second does.
TEST(Marathon, WhatWasBegunInTimeIsGiven) {
    const std::string gift = R"({"stepType": "RARE", "awards": "CREDITS:3, CHEST_1"})",
                      video = R"({"stepType": "RARE", "awards": "CREDITS:3, CHEST_1", "forAd": true})";
    // Three kinds of step with four delays make twelve games, each with a fresh server.
    for (const auto& [what, steps] : std::map<std::string, std::string>{
             {"a present", gift + ", " + gift}, {"the last one", gift}, {"a video", video + ", " + gift}}) {
        for (const double delay : {0.2, 1.4, 2.0, 3.0}) {
            SCOPED_TRACE(Format("{0}, answered after {1} s", what, delay));
            Marathon game(20, steps);
            game.Begin();
            const int credits = game.player.Credits();
            while (GameRegister::Get<ServerClock>().Now() + 1 < game.player.giftMarathon->expiryTime) game.Run(0.05);
            game.server->Plan({.kind = Fault::Kind::Delay, .exchange = 1, .seconds = delay});
            game.TapFirst();
            if (what == "a video") game.WatchVideo();
            game.Run(10);
            if (what == "the last one") EXPECT_TRUE(Windows::IsAnyOpen()) << "the player sees what it was";
            // Which window shows the present depends on how late the answer was, so whichever is
            // open gets closed.
            if (game.popup.IsActiveAndEnabled()) game.popup.OnOkClick();
            if (Windows::IsOpen<PurchaseRewardsPopup>()) Windows::Find<PurchaseRewardsPopup>()->Hide();
            game.Run(5);
            EXPECT_EQ(game.player.Credits(), credits + 3);
            EXPECT_EQ(game.ChestsInInbox(), 1u);
            EXPECT_FALSE(Windows::IsAnyOpen());
            EXPECT_FALSE(TestShell::Find("MarathonButton"));
            game.ExpectAtRest();
        }
    }
}

TEST(Marathon, AWindowWithoutPresentsCloses) {
    Marathon game;
    game.Begin();
    // The panels are hidden behind the window's back, and it has to notice that by itself.
    for (const auto& panel : game.popup.threeStepsContent->stepPanels) panel->Object().SetActive(false);
    game.Run(1);
    EXPECT_FALSE(game.popup.IsActiveAndEnabled());
}

// Something fails while the presents are shown.
TEST(Marathon, AnAnimationThatFailsLocksNobodyIn) {
    Marathon game;
    game.Begin();
    // Without its animation the step can't play as usual. The screener must still go away, and the
    // next present must still come.
    game.First().checkAnimation = nullptr;
    game.TapFirst();
    game.Run(5);
    EXPECT_FALSE(game.popup.screener->IsActive());
    EXPECT_EQ(game.First().StepIx(), 2);

    // The end is shown directly, without a marathon that was played through, and then a part that
    // it needs is taken away before the tap that closes it.
    game.popup.ShowCompleteMarathon({.awards = {{.assetKind = AssetKind::CREDITS, .count = 1}}});
    game.Run(5);
    game.popup.graphicsGroup = nullptr;
    game.Tap({540, 960});
    game.Run(3);
    EXPECT_FALSE(game.popup.IsActiveAndEnabled());
}

// Whatever goes wrong, the player can go on, and the present comes once.
TEST(Marathon, APresentIsNeitherLostNorDoubled) {
    for (const Fault::Kind kind :
         {Fault::Kind::Fail, Fault::Kind::Drop, Fault::Kind::LoseAnswer, Fault::Kind::Repeat}) {
        SCOPED_TRACE(EnumName(kind));
        Marathon game;
        game.Begin();
        const int energy = game.player.Energy();
        // Planned when the window is already open, so that the fault meets the taking and not the
        // beginning.
        game.server->Plan({.kind = kind});
        game.TapFirst();
        game.Run(30);
        EXPECT_FALSE(game.popup.screener->IsActive());
        const int next = game.player.giftMarathon->visibleSteps.front().step;
        // The window must show the step that the profile holds, whether or not the present was
        // given.
        EXPECT_EQ(game.First().StepIx(), next);
        // The first step is still open if the fault kept it from being taken, and then a second
        // tap must work. Otherwise the 20 have already come, and another tap would take the next
        // step.
        if (next == 1) game.TapFirst();
        game.Run(10);
        EXPECT_EQ(game.player.Energy(), energy + 20);
        game.ExpectAtRest();
        // The next present is taken without a fault, which shows that the marathon can really go
        // on.
        game.TapFirst();
        game.WatchVideo();
        game.Run(5);
        EXPECT_EQ(game.First().StepIx(), 3);
    }
}

// The answer of the last one is lost, or already its request: then it comes later and has a window of its own.
TEST(Marathon, TheEndIsCelebratedOnceWhateverHappens) {
    for (const Fault::Kind kind : {Fault::Kind::LoseAnswer, Fault::Kind::Drop}) {
        SCOPED_TRACE(EnumName(kind));
        Marathon game;
        game.Begin();
        // Takes the first three steps undisturbed, so that only the purchase meets the fault.
        for (int step = 1; step < 4; ++step) {
            game.TapFirst();
            if (step == 2) game.WatchVideo();
            game.Run(5);
        }
        game.TapFirst();
        game.Run(1);
        game.server->Plan({.kind = kind});
        game.TapOn("Ok");
        game.Run(30);
        const bool isLate = kind == Fault::Kind::Drop;
        // A lost answer still ends in the marathon's own window. A lost request ends in the
        // separate one for purchases.
        EXPECT_NE(game.popup.completeContainer->Object().IsActive(), isLate);
        // In the late case the profile already holds the 80 while the menu doesn't show them yet;
        // in the other case the two agree.
        EXPECT_EQ(game.menu->topMenu->credits->GetText(), std::to_string(game.player.Credits() - (isLate ? 80 : 0)));
        isLate ? Windows::Find<PurchaseRewardsPopup>()->Hide() : game.popup.OnOkClick();
        game.Run(5);
        EXPECT_FALSE(Windows::IsAnyOpen());
        // Whichever way it came, the chest is there once.
        EXPECT_EQ(game.ChestsInInbox(), 1u);
        game.ExpectAtRest();
    }
}

TEST(Marathon, EndsWithItsWindowOpen_AndTheNextOneComesAfterAPause) {
    Marathon game;
    game.Begin();
    ServerClock& clock = GameRegister::Get<ServerClock>();
    const int end = game.player.giftMarathon->expiryTime, next = end + game.player.giftMarathon->cooldown;
    // Both limits count from their very second: at the end the marathon is no longer active, and
    // after the cooldown of 3600 seconds the next one may begin.
    for (const auto& [now, isActive, canBegin] : {std::tuple(end - 1, true, false), std::tuple(end, false, false),
                                                  std::tuple(next - 1, false, false), std::tuple(next, false, true)}) {
        clock.SetServerTime(now);
        EXPECT_EQ(game.service.IsMarathonActive(), isActive) << now - end;
        EXPECT_EQ(game.service.CanGenerateMarathon(), canBegin) << now - end;
    }
    // The game stood still while the clock was moved, so only now can the window notice the end
    // and close.
    game.Run(2);
    EXPECT_FALSE(game.popup.IsActiveAndEnabled());
    EXPECT_FALSE(TestShell::Find("MarathonButton"));
}

}  // namespace
}  // namespace hearth
