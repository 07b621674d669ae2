/*
 * Tests the fortune wheel on two levels. The FortuneWheel tests work on single pieces: the disc,
 * turned by hand with made-up answers, and the comparison of a sector's awards with what was won.
 * The Wheel tests play against a server whose tables are rewritten so that the award is known.
 * There a tap on one of the popup's buttons starts a turn, simulated time lets it come to rest, a
 * tap on Take collects, and the player's counters are compared with those read beforehand. Nothing
 * moves between taps unless the test runs the clock.
 */
#include <regex>

#include "core/LocalizedText.h"
#include "economy/screen/bank/BankMenu.h"
#include "engine/system/outside/LocalAdMediation.h"
#include "engine/system/outside/OutsideServices.h"
#include "events/rules/RewardKey.h"
#include "events/screen/wheel/FortuneWheel.h"
#include "events/screen/wheel/FortuneWheelButton.h"
#include "events/screen/wheel/FortuneWheelPopup.h"
#include "events/screen/wheel/FortuneWheelReward.h"
#include "events/screen/wheel/FortuneWheelSection.h"
#include "services/rules/ads/AdvertisingBehaviour.h"
#include "tests/board/OnlineGame.h"
#include "tests/server/TestTables.h"

namespace hearth {
namespace {

// The answer of a server that names the sector: as text, and counted from 1 like the registered
// sectors.
PurchaseResponse Won(int sector) {
    PurchaseResponse result;
    result.purchaseParams["fortuneWheelSector"] = std::to_string(sector);
    return result;
}

// From whatever place it sets out, and however long the answer takes.
TEST(FortuneWheel, ComesToRestOnWhatWasWon) {
    TestShell shell;
    ResourceManager& resources = GameRegister::Get<ResourceManager>();
    std::vector<FortuneWheelSectorRecord> sectors;
    for (int sector = 1; sector <= 8; ++sector) sectors.push_back({"main", sector, "STARS:" + std::to_string(sector)});
    resources.RegisterWheelSectors(sectors);
    resources.RegisterPayments({{.paymentTypeKey = "FORTUNE_WHEEL", .isActive = true}});
    Windows::Find<FortuneWheelPopup>()->Show();
    shell.Run(1);
    FortuneWheel& wheel = *shell.root->GetBelow<FortuneWheel>();

    // 52 starts, 0 to 357 degrees. Because 7 and 8 share no divisor, the sectors come in the order
    // 1, 8, 7, 6 and so on, and each is won from several places.
    for (int start = 0; start < 360; start += 7) {
        const int sector = start % 8 + 1;
        SCOPED_TRACE(Format("sector {0} from {1} degrees", sector, start));
        wheel.wheel->SetLocalRotation(static_cast<float>(start));
        // The disc turns before the answer is known. It waits between 0 and 10.71 seconds here
        // (357 * 0.03), so the answer finds it at very different angles and stages of its turn.
        wheel.StartTurn();
        shell.engine.RunFor(start * 0.03, 1 / 60.0);
        std::string told;
        double seconds = 0;
        // Both callbacks write into one string, so a missing call, a second one or the wrong order
        // shows in a single comparison.
        wheel.Turn(Won(sector), [&] { told += "finished"; }, [&](const PurchaseResponse&) { told += "won "; });
        while (Tweens::Get().IsRunning(*wheel.wheel)) shell.engine.RunFor(1 / 60.0, 1 / 60.0), seconds += 1 / 60.0;
        // Counted from the answer, not from the start of the turn: however long the wait was, the
        // rest of the way takes about the same time.
        EXPECT_GE(seconds, 4.46);
        EXPECT_LE(seconds, 5.2);
        const auto& section = wheel.sections[static_cast<std::size_t>(sector - 1)];
        // The section that was won must stand upright. remainder brings the angle into -180 to
        // 180, so 350 degrees counts as 10 off. Eight equal sectors would reach 22.5 degrees to
        // each side, and 19.9 keeps the stop clear of the border.
        EXPECT_LE(std::abs(std::remainder(section->GetTransform().Rotation(), 360.0f)), 19.9f);
        // Leaves time for callbacks that come after the disc stands still, and for one that comes
        // twice.
        shell.engine.RunFor(3, 1 / 60.0);
        EXPECT_EQ(told, "won finished");
    }
}

// An older server doesn't name the sector.
TEST(FortuneWheel, RecognisesASectorByItsAwards) {
    const GenericAwardStructure stars{.assetKind = AssetKind::STARS, .count = 5},
        credits{.assetKind = AssetKind::CREDITS, .count = 5},
        tool{.assetKind = AssetKind::ITEM, .count = 1, .itemId = 7};
    const GenericAwardStructure energy{.assetKind = AssetKind::ENERGY, .count = 9};
    struct Case {
        std::vector<GenericAwardStructure> sector, won;
        bool isEqual;
    };
    // Single awards match by their number even if the kind differs: 5 credits pass for 5 stars,
    // but 1 tool doesn't. Three match in any order, and a second stars can't stand in for the
    // energy. Two awards aren't recognised even when both sides are the same.
    for (const Case& c :
         {Case{{stars}, {stars}, true}, Case{{credits}, {stars}, true}, Case{{tool}, {stars}, false},
          Case{{stars}, {}, false}, Case{{stars, energy, tool}, {tool, stars, energy}, true},
          Case{{stars, energy, tool}, {tool, stars, stars}, false}, Case{{stars, tool}, {stars, tool}, false}})
        EXPECT_EQ(IsAwardEqual(KeysOf(c.sector), c.won), c.isEqual);
}

// A logged-in game with the wheel's popup already open, so that a test can begin with a tap on one
// of its buttons.
struct Wheel : OnlineGame {
    // All sectors give the same.
    explicit Wheel(const std::string& award) {
        OpenServerAgain([&] {
            ReplaceFile(tables / "configs/fortuneWheelsConfig.json",
                        R"([{"type": "main", "sector": 3, "reward": ")" + award + "\"}]");
            // Without a required level a new player can pay for a turn in every way. The pattern
            // takes the comma before the field with it, so what remains is still valid JSON.
            const std::string payments = *ReadFile(tables / "configs/payments.json");
            ReplaceFile(tables / "configs/payments.json",
                        std::regex_replace(payments, std::regex(R"(, "requiredLevel": \d+)"), ""));
        });
        LogInAgain();
        menu->fortuneWheelButton->Init();
        GameRegister::Get<AdvertisingBehaviour>().InitAndShowGdprOverlays(nullptr);
        Run(2);
        TapOn("WheelButton/Plate");
        Run(1);
    }
    // The disc needs up to 5.2 seconds after the answer; 8 leave room for the answer itself and
    // for the prize to appear. The 5 afterwards let the prize reach the counters.
    void Take() {
        Run(8);
        TapOn("WheelPopup/Panel/Take");
        Run(5);
    }

    // Bound before the constructor's body runs, so the popup must exist once OnlineGame is built
    // and stay the same object through the second log-in.
    FortuneWheelPopup& popup = *Windows::Find<FortuneWheelPopup>();
};

TEST(Wheel, IsPaidInEachWay) {
    Wheel game("STARS:5");
    const int stars = game.player.Stars(), credits = game.player.Credits();
    game.TapOn("WheelPopup/Panel/Free");
    game.Take();
    EXPECT_FALSE(TestShell::Find("WheelPopup/Panel/Free")->IsActive()) << "until the next evening";
    game.TapOn("WheelPopup/Panel/Paid/Credits");
    game.Take();
    game.TapOn("WheelPopup/Panel/Paid/Video");
    game.Run(8);
    game.TapOn("CloseAd");
    game.Take();
    EXPECT_FALSE(TestShell::Find("WheelPopup/Panel/Paid/Video")->IsActive()) << "it rests";
    // Three turns of 5 stars each: free, for credits and for a video. Only the second one costs
    // anything, 8 credits.
    EXPECT_EQ(game.player.Stars(), stars + 15);
    EXPECT_EQ(game.player.Credits(), credits - 8);
    game.TapOn("WheelPopup/Panel/Close");
    game.ExpectAtRest();

    // One credit less than a turn costs.
    game.player.SetCredits(7);
    game.TapOn("WheelButton/Plate");
    game.Run(1);
    game.TapOn("WheelPopup/Panel/Paid/Credits");
    game.Run(2);
    EXPECT_FALSE(game.popup.IsActiveAndEnabled());
    EXPECT_TRUE(Windows::IsOpen<BankMenu>()) << "where there are more";
}

TEST(Wheel, ThePriceLeavesTheCounterBeforeThePrizeComes) {
    Wheel game("CREDITS:3");
    game.TapOn("WheelPopup/Panel/Free");
    game.Take();
    // Read after the free turn, so its 3 credits are already included.
    const int credits = game.player.Credits();
    game.TapOn("WheelPopup/Panel/Paid/Credits");
    game.Run(1);
    // From 100 credits the counter must read 92 here. 95 would mean that the prize of 3 was shown
    // before the player took it.
    EXPECT_EQ(game.menu->topMenu->credits->GetText(), std::to_string(credits - 8));
    game.Take();
    game.ExpectAtRest();
}

// Real ones take seconds until they are seen, and nobody waits patiently.
TEST(Wheel, TurnsForAVideoHoweverOftenItIsTapped) {
    Wheel game("STARS:5");
    game.TapOn("WheelPopup/Panel/Free");
    game.Take();
    const int stars = game.player.Stars();
    OutsideServices::Local<LocalAdMediation>().secondsToAppear = 5;
    for (int taps = 0; taps < 3; ++taps) {
        game.TapOn("WheelPopup/Panel/Paid/Video");
        game.Run(1.5);
    }
    // The taps cover 4.5 seconds, so all three fall before the video appears. It is closed 11.5
    // seconds after the first tap, and the three taps must bring one turn, not three.
    game.Run(7);
    game.TapOn("CloseAd");
    game.Take();
    EXPECT_EQ(game.player.Stars(), stars + 5);
    game.ExpectAtRest();
}

TEST(Wheel, TurnsForAVideoAlsoWhenTheConnectionWasLostMeanwhile) {
    Wheel game("STARS:5");
    game.TapOn("WheelPopup/Panel/Free");
    game.Take();
    const int stars = game.player.Stars();
    game.TapOn("WheelPopup/Panel/Paid/Video");
    game.Run(2);
    ScriptedDevice& device = dynamic_cast<ScriptedDevice&>(Device::Get());
    // The connection goes while the video is on, and it is still missing when the video is closed.
    // The turn that was earned has to wait for it.
    device.isOnline = false;
    game.Run(6);
    game.TapOn("CloseAd");
    game.Run(5);
    device.isOnline = true;
    // Longer than in Take, because the game must first find its connection again before the disc
    // can come to rest.
    game.Run(20);
    game.TapOn("WheelPopup/Panel/Take");
    game.Run(5);
    EXPECT_EQ(game.player.Stars(), stars + 5);
    game.ExpectAtRest();
}

TEST(Wheel, AJackpotFliesToThreePlaces) {
    Wheel game("STARS:5, ENERGY:20, CHEST_1:1");
    const int stars = game.player.Stars(), energy = game.player.Energy();
    const std::size_t items = game.player.inbox.size();
    game.TapOn("WheelPopup/Panel/Free");
    game.Run(8);
    // Two taps and the back key with no time between them: the awards are still given once, and
    // the popup stays open. The chest goes to the inbox, not to a counter.
    game.TapOn("WheelPopup/Panel/Take");
    game.TapOn("WheelPopup/Panel/Take");
    game.Back();
    game.Run(5);
    EXPECT_TRUE(game.popup.IsActiveAndEnabled()) << "it offers the next turn";
    EXPECT_EQ(game.player.Stars(), stars + 5);
    EXPECT_EQ(game.player.Energy(), energy + 20);
    EXPECT_EQ(game.player.inbox.size(), items + 1);
    game.Back();
    game.ExpectAtRest();
}

TEST(Wheel, GivesAHelpForAWhileToo) {
    Wheel game("SuspendEnergyUse:10");
    EXPECT_TRUE(game.root->GetBelow<FortuneWheelSection>()->icon->GetSprite());
    game.TapOn("WheelPopup/Panel/Free");
    game.Run(8);
    EXPECT_EQ(game.popup.rewards[0]->rewardCount->GetText(), "10 " + LocalizedText::Localize("MinutesShort"));
    game.TapOn("WheelPopup/Panel/Take");
    // Early enough to catch the help on its way; there is no counter that would show its arrival.
    game.Run(0.5);
    EXPECT_TRUE(TestShell::Find("BuffFlying"));
    game.Run(3);
    EXPECT_TRUE(game.popup.IsActiveAndEnabled()) << "it offers the next turn";
    game.Back();
    game.ExpectAtRest();
}

// Whatever goes wrong, and also when the player doesn't wait for the answer.
TEST(Wheel, AWinIsNeitherLostNorDoubled) {
    using Kind = Fault::Kind;
    for (const Kind kind : {Kind::Fail, Kind::Drop, Kind::LoseAnswer, Kind::Repeat, Kind::Delay}) {
        SCOPED_TRACE(EnumName(kind));
        Wheel game("STARS:5");
        const int stars = game.player.Stars();
        // Planned before the tap, so that it meets the turn. Each kind gets a game of its own,
        // because the free turn can be used only once.
        game.server->Plan({.kind = kind, .seconds = 3});
        game.TapOn("WheelPopup/Panel/Free");
        game.Run(1);
        // The answer is held back for 3 seconds and the player leaves after 1, so the win arrives
        // when nobody is looking at the wheel.
        if (kind == Kind::Delay) game.popup.OnCancel();
        game.Run(30);
        if (game.popup.IsActiveAndEnabled() && game.popup.reward->IsActive()) game.TapOn("WheelPopup/Panel/Take");
        game.Run(5);
        if (game.popup.IsActiveAndEnabled()) game.popup.OnCancel();
        game.Run(2);
        EXPECT_FALSE(game.popup.IsActiveAndEnabled());
        game.TapOn("WheelButton/Plate");
        game.Run(1);
        // If no stars came, the free turn must still be there, and it is taken now. If they came,
        // nothing more is done. Either way the sum is 5: 0 would be a lost win, 10 a doubled one.
        if (game.player.Stars() == stars) {
            game.TapOn("WheelPopup/Panel/Free");
            game.Take();
        }
        EXPECT_EQ(game.player.Stars(), stars + 5);
        EXPECT_FALSE(TestShell::Find("WheelPopup/Panel/Free")->IsActive());
        game.popup.OnCancel();
        game.ExpectAtRest();
    }
}

}  // namespace
}  // namespace hearth
