/*
 * Plays the battle pass of an event through a running game with its own server and store: a test
 * taps, lets time pass, then reads the windows and the player's account. Pass starts the game,
 * changes to the event's board and holds the pass window and the button that leads to it. The
 * tests gain points, take awards or buy the pass, with lost exchanges, a second device or the end
 * of the event in between. A tap only sets things going, so a Run long enough for its effect has
 * to follow before most checks.
 */
#include "board/rules/BoardController.h"
#include "core/LocalizedText.h"
#include "data/store/PaidPurchasesTable.h"
#include "economy/rules/PaymentController.h"
#include "engine/system/outside/LocalServices.h"
#include "engine/system/outside/OutsideServices.h"
#include "engine/ui/Button.h"
#include "events/rules/BattlePass.h"
#include "events/screen/pass/BattlePassChest.h"
#include "events/screen/pass/BattlePassItem.h"
#include "events/screen/pass/BattlePassMenuButton.h"
#include "events/screen/pass/BattlePassPopup.h"
#include "events/screen/pass/BattlePassPopupOld.h"
#include "events/screen/pass/BattlePassSide.h"
#include "events/screen/pass/BattlePassTrack.h"
#include "events/screen/pass/LevelBar.h"
#include "notices/Toast.h"
#include "tests/data/sync/SyncGame.h"
#include "tests/events/EventGame.h"

namespace hearth {
namespace {

// The references below are set after EventGame is built but before the constructor's body runs, so
// the window and its button must exist before the first change of boards.
struct Pass : EventGame {
    Pass() : EventGame(Fair) {
        TapOn("ToggleBoard");
        Run(2);
    }
    // Ten seconds also wait out the unlocking of newly gained levels. Tests that want to look at
    // the unlocking click the button themselves.
    void OpenPass() {
        TapOn("BattlePass/Plate");
        Run(10);
        ASSERT_TRUE(popup.IsActiveAndEnabled());
    }
    // Both rows that a level gives are in view as soon as they can be taken.
    void Take(int level, bool isPaid) {
        // Levels count from 1 and items from 0, so level 1 is item 0; at() throws for a level that
        // is off the track.
        const Ref<Button> button = popup.track->Items().at(static_cast<std::size_t>(level - 1))->Side(isPaid)->collect;
        // A failed ASSERT leaves this method but not the test that called it, so the level in the
        // message helps to tell which call it was.
        ASSERT_TRUE(button->IsActiveAndEnabled()) << level;
        Tap(button->GetTransform().Position().Flat());
    }
    std::string Progress() const { return way->progress->label->GetText(); }

    BattlePassPopup& popup = *Windows::Find<BattlePassPopup>();
    Ref<BattlePassMenuButton> way = window.BattlePassButton.As<BattlePassMenuButton>();
};

// The constructor has already changed boards, so the first text belongs to the event's board and
// the second, after one more change, to the player's own.
TEST(Pass, TheBoardSaysWhatItsMergesAreGoodFor) {
    Pass game;
    EXPECT_EQ(game.TextOf("TapToLearn"), LocalizedText::Localize("MergeForPresents"));
    game.TapOn("ToggleBoard");
    game.Run(2);
    EXPECT_EQ(game.TextOf("TapToLearn"), LocalizedText::Localize("TapToLearn"));
    EXPECT_EQ(game.TextOf("ToggleBoard/Time"), "3 d\n21 h");
}

// Counts the purchases that are paid for but haven't opened a pass yet. One stays here as long as
// no event can use it, and the count is back at 0 when the pass is open.
std::size_t PaidPurchases() {
    return GameRegister::Get<PaidPurchasesTable>().All().size();
}

TEST(Pass, LeadsFromTheFirstTicketToThePaidAward) {
    Pass game;
    // An empty cell is asked for, so that the ticket doesn't replace an item of the board.
    const int cell = GameRegister::Get<BoardController>().Geometry().EmptyCells().front();
    game.Put(game.Event()->mergeGrid, static_cast<std::size_t>(cell), "TICKET_4");
    game.Run(0.5);
    for (int i = 0; i < 2; ++i) {  // the first tap selects it
        game.Tap(game.window.SlotPosition(cell).Flat());
        game.Run(0.3);
    }
    game.Run(2);
    // The ticket gave 16 points: 10 complete the first level, and 6 count towards the 20 of the
    // second.
    EXPECT_EQ(game.Progress(), "6/20");
    EXPECT_TRUE(game.way->notificationIcon->IsActiveAndEnabled());

    game.OpenPass();
    const int energy = game.player.Energy(), credits = game.player.Credits();
    float highest = 0;
    // The height is sampled over 2 s in steps of 0.1 s, since a single look could fall on a moment
    // when the button is down.
    for (int i = 0; i < 20; ++i) {
        highest = std::max(highest, game.popup.track->Items()[0]->free->collect->Rect().AnchoredPosition().y);
        game.Run(0.1);
    }
    EXPECT_GT(highest, 5) << "it hops, to draw the eye";
    game.Take(1, false);
    EXPECT_LT(game.EnergySetsOutFrom(*game.popup.track->Items()[0]->free->awards), 200);
    game.Run(3);
    EXPECT_EQ(game.player.Energy(), energy + 10);
    // Level 1 is reached, but its paid side stays closed until the pass is bought.
    EXPECT_FALSE(game.popup.track->Items()[0]->paid->collect->IsActiveAndEnabled());
    EXPECT_FALSE(game.way->notificationIcon->Object().IsSelfActive()) << "the rest is for those who have the pass";

    game.TapOn("Pass/Panel/Activation/Buy");
    game.Run(2);
    game.TapOn("Ok");  // the store asks
    game.Run(2);
    game.TapOn("PassBought/Panel/Close");
    game.Run(4);
    // No further points are needed: the purchase opens the paid side of a level that was reached
    // before it.
    game.Take(1, true);
    game.Run(3);
    EXPECT_EQ(game.player.Credits(), credits + 5);
    EXPECT_TRUE(game.IsTaken(1, false) && game.IsTaken(1, true));
    game.ExpectAtRest();
    game.Back();
    game.Run(2);
    EXPECT_TRUE(game.window.IsActive());
    EXPECT_FALSE(game.way->notificationIcon->IsActiveAndEnabled());
}

// The connection is lost right after the store took the money, or the player thinks until the event is over: then the
// next one gets it.
TEST(Pass, ThatWasPaidForOpensLate) {
    // In both rounds the money is taken and no pass opens at once: in one the second exchange is
    // dropped, in the other the event ends while the store is still asking.
    for (const bool isEventOver : {false, true}) {
        SCOPED_TRACE(isEventOver);
        Pass game;
        game.OpenPass();
        if (!isEventOver)
            game.server->Plan({.kind = Fault::Kind::Drop, .exchange = 2});  // the first asks how things stand
        game.TapOn("Pass/Panel/Activation/Buy");
        game.Run(2);
        // The event has less than four days left (the board says 3 d 21 h), so five days of 86400
        // s pass its end. The clock moves before Ok, so that the payment comes too late.
        if (isEventOver) Clock::Get().Advance(5 * 86400);
        game.TapOn("Ok");
        game.Run(5);
        if (isEventOver) {
            // The payment is kept for later, and the new login brings an event that can use it.
            EXPECT_EQ(PaidPurchases(), 1u);
            game.TapOn("PassNotBought/Panel/Close");
            game.LogInAgain();
        }
        game.Run(15);
        EXPECT_TRUE(game.Event()->hasBattlePass);
        EXPECT_EQ(game.TextOf("Message"),
                  LocalizedText::Localize("BattlePassBoughtLate", LocalizedText::Localize("event.1.title")));
        EXPECT_EQ(PaidPurchases(), 0u);
        // Only the dropped exchange leaves the pass window with its old Buy button. A tap on it
        // must confirm the pass, and closing that message must take the button away.
        if (isEventOver) continue;
        game.Back();
        game.Run(1);
        game.TapOn("Pass/Panel/Activation/Buy");  // it doesn't know yet
        game.Run(1);
        game.TapOn("PassBought/Panel/Close");
        game.Run(4);
        EXPECT_FALSE(TestShell::Find("Pass/Panel/Activation/Buy")->IsActive());
    }
}

// A store knows nothing of events.
TEST(Pass, ThatTheStoreTellsLateBelongsToTheEventThatRuns) {
    Pass game;
    // The result is dropped: the call is there to have the controller in place before the store
    // raises its event.
    GameRegister::Get<PaymentController>();
    OutsideServices::Get().store->PaidLate.Raise("hearthfold.battle.pass.activate.expensive.rewards.1", "late");
    game.Run(5);
    EXPECT_TRUE(game.Event()->hasBattlePass);
    EXPECT_EQ(game.TextOf("Message"),
              LocalizedText::Localize("BattlePassBoughtLate", LocalizedText::Localize("event.1.title")));
    EXPECT_EQ(PaidPurchases(), 0u);
}

// The answer was lost, and the next one says that the player has it.
TEST(Pass, ThatWasWatchedForOpensAtTheNextTap) {
    Pass game;
    // At a price of 0 views the pass can be had with the first tap on Watch. The login follows the
    // change, so that the game works with the new table.
    game.OpenServerAgain([&] { ChangeTable(game.tables, "configs/payments.json", "ADS_VIEWS:10", "ADS_VIEWS:0"); });
    game.LogInAgain();
    game.OpenPass();
    game.server->Plan({.kind = Fault::Kind::LoseAnswer});
    game.TapOn("Pass/Panel/Activation/Watch");
    game.Run(15);
    ASSERT_TRUE(game.Event()->hasBattlePass);
    // The game has learned by itself that the pass is open, but the window that says so is left
    // for the next tap.
    EXPECT_FALSE(TestShell::Find("PassBought"));
    game.TapOn("Pass/Panel/Activation/Watch");
    game.Run(1);
    game.TapOn("PassBought/Panel/Close");
    game.Run(4);
    EXPECT_FALSE(TestShell::Find("Pass/Panel/Activation/Watch")->IsActive());
}

TEST(Pass, ThatAnotherDeviceHasBoughtIsNotPaidForAgain) {
    Pass game;
    game.OpenPass();
    // The tablet is the same player on the same server. The game here isn't told of its purchase,
    // so its window still offers the pass.
    TestPlayer tablet = SamePlayer(*game.server);
    tablet.Login();
    tablet.Buy("hearthfold.battle.pass.activate.expensive.rewards.1", AssetKind::CASH, {}, Fair);
    // This is a reference to the store's own list, which grows with each payment, while the size
    // below is a copy from before the tap. If both are equal afterwards, the tap on Buy cost
    // nothing.
    const std::vector<std::string>& receipts = OutsideServices::Local<LocalStoreGateway>().receipts;
    const auto paid = receipts.size();
    game.TapOn("Pass/Panel/Activation/Buy");
    game.Run(3);
    EXPECT_EQ(receipts.size(), paid);
    game.TapOn("PassBought/Panel/Close");
    game.Run(3);
    EXPECT_FALSE(TestShell::Find("Pass/Panel/Activation/Buy")->IsActive());
    game.ExpectAtRest();
}

// A LevelUp takes the level last seen, the length of the track and the level reached. With 8 seen
// of 10 and level 12, the line starts at 8 and runs 3 rows: the 2 left on the track and one more
// with the chest. With all 10 seen no rows are left, and it starts at 12. Nothing is pending if
// the seen level already lies beyond the track (12 of 10), or if the level reached is no higher
// than the one seen.
TEST(Pass, ShowsWhatWasGainedSinceItWasSeen) {
    struct Case {
        int seen, length, level;
        std::string what;
    };
    for (const Case& c :
         {Case{0, 10, 3, "from 0, 3 rows"}, Case{3, 10, 3, "nothing"},
          Case{10, 10, 12, "from 12, 0 rows and the chest"}, Case{8, 10, 12, "from 8, 3 rows and the chest"},
          Case{12, 10, 14, "nothing"}, Case{5, 10, 2, "nothing"}, Case{9, 10, 10, "from 9, 1 rows"}}) {
        const BattlePass::LevelUp gained{c.seen, c.length, c.level};
        // Both are asked before IsPending, so they must give an answer even where nothing is to be
        // shown.
        std::string what = Format("from {0}, {1} rows", gained.ShownLevel(), gained.RowsForLine());
        if (gained.EndsBeyond()) what += " and the chest";
        EXPECT_EQ(gained.IsPending() ? what : "nothing", c.what) << c.seen << " " << c.length << " " << c.level;
    }
}

// The levels that were gained unlock before the player's eyes, once, also when the player doesn't wait for the end.
TEST(Pass, RemembersWhichLevelsWereSeen) {
    Pass game;
    // These points reach levels 1 and 2, which are items 0 and 1 of the track.
    game.GainPoints(10 + 20);
    const auto isOpen = [&](std::size_t ix) { return !game.popup.track->Items().at(ix)->IsLock(); };
    // OpenPass would wait too long here: after 1 s the first level must still be locked, and Back
    // comes in the middle of the unlocking.
    game.way->OnClick();
    game.Run(1);
    EXPECT_FALSE(isOpen(0));
    game.Back();
    game.Run(5);
    EXPECT_TRUE(game.popup.IsActiveAndEnabled()) << "the first time it shows everything";
    EXPECT_TRUE(isOpen(1));
    EXPECT_FALSE(isOpen(2));
    game.Back();
    game.Run(2);

    // Level 3 costs 30 points. Back comes before its unlocking is through, yet at the next visit
    // it is open after 1 s, so it counted as seen.
    game.GainPoints(30);
    game.way->OnClick();
    game.Run(1);
    EXPECT_FALSE(isOpen(2));
    game.Back();
    game.Run(2);
    game.way->OnClick();
    game.Run(1);
    EXPECT_TRUE(isOpen(2));
}

// Eight games: each of four faults strikes the first or the second exchange. Whatever got through
// to the server, the player must end with exactly 10 energy more.
TEST(Pass, AnAwardIsNeitherLostNorDoubled) {
    for (const Fault::Kind kind : {Fault::Kind::Fail, Fault::Kind::Drop, Fault::Kind::LoseAnswer, Fault::Kind::Repeat})
        for (const int exchange : {1, 2}) {
            SCOPED_TRACE(std::string(EnumName(kind)) + " " + std::to_string(exchange));
            Pass game;
            game.GainPoints(10);
            game.OpenPass();
            const int energy = game.player.Energy();
            // Set ahead of the claim, so that a sync is due along with it and the fault doesn't
            // always meet the same exchange.
            game.sync.SetNeedsSync();
            game.server->Plan({.kind = kind, .exchange = exchange});
            // Two taps with no time between them must still pay once.
            game.Take(1, false);
            game.Take(1, false);
            game.Run(30);
            // If the fault kept the award from being taken, it must be on offer again, which Take
            // checks before it taps.
            if (!game.IsTaken(1)) game.Take(1, false);
            game.Run(5);
            EXPECT_TRUE(game.IsTaken(1));
            EXPECT_EQ(game.player.Energy(), energy + 10);
            game.ExpectAtRest();
            game.Back();
            game.Run(2);
            EXPECT_TRUE(game.window.IsActive());
        }
}

// Beyond the last level each further one fills the chest once more.
TEST(Pass, HasAChestForWhatLiesBeyondTheTrack) {
    Pass game;
    int all = 0;
    for (const BattlePass::Level& level : BattlePass::GetTrack(Fair)) all += level.experience;
    // Completes the track, then fills the chest twice at 40 points each. The 5 points left over
    // are the 5/40 at the end.
    game.GainPoints(all + 2 * 40 + 5);
    game.OpenPass();
    // A number beyond the track brings the chest into view, and a time of 0 does so without a
    // glide.
    game.popup.track->ScrollToLevel(99, 0);
    for (int left = 2; left > 0; --left) {
        // Read anew in each round, since a tap takes one filling of 10 and leaves the other for
        // the next.
        const int energy = game.player.Energy();
        game.Tap(game.popup.track->Chest()->chestButton->GetTransform().Position().Flat());
        game.Run(3);
        EXPECT_EQ(game.player.Energy(), energy + 10);
    }
    EXPECT_FALSE(game.popup.track->Chest()->chestButton->IsActiveAndEnabled());
    EXPECT_EQ(game.popup.progress->label->GetText(), "5/40");
}

TEST(Pass, SaysWhenThereIsNothingBeyondTheTrack) {
    Pass game;
    // The entry with level -1 is what fills the chest. Its leading comma is removed with it, so
    // that the table stays valid JSON.
    game.OpenServerAgain([&] {
        ChangeTable(game.tables, "configs/gameBoardConfigs.json",
                    R"(, {"level": -1, "experience": 40, "rewards": "ENERGY:10"})", "");
    });
    game.LogInAgain();
    int all = 0;
    for (const BattlePass::Level& level : BattlePass::GetTrack(Fair)) all += level.experience;
    // One point short of the end: the last level costs 120, so 119 of them are there.
    game.GainPoints(all - 1);
    BattlePassMenuButton& button = *game.way;
    button.Rebuild();
    EXPECT_EQ(game.Progress(), "119/120");
    // Five points go past the end by four, and the bar must stop at its full width.
    button.AnimateExpGrowth(5);
    game.Run(2);
    EXPECT_EQ(game.Progress(), LocalizedText::Localize("Completed"));
    EXPECT_FLOAT_EQ(button.progress->bar->Width(), button.progress->fullWidth);
    // Now the points are really gained, and a rebuild from the event must agree with what the
    // animation left.
    game.GainPoints(5);
    button.Rebuild();
    EXPECT_EQ(game.Progress(), LocalizedText::Localize("Completed"));
}

// An order asks for things of the player's own board.
TEST(Pass, TellsWhereOrdersAreServed) {
    Pass game;
    game.Tap(game.strip.taskCells[0]->rewardStars->GetTransform().Position().Flat());
    game.Run(0.2);
    const auto toast = game.menu->popupMessage->Object().GetBelow<Toast>();
    ASSERT_TRUE(toast);
    EXPECT_EQ(toast->Object().GetBelow<Text>()->GetText(), Localization::Get().Translate("OrdersOnMainBoard"));
}

// It has no place in the main menu, but works wherever a layout puts it.
TEST(Pass, HasAPlainerWindowToo) {
    Pass game;
    game.GainPoints(10 + 20 + 30 + 35 + 40 + 40);
    BattlePassPopupOld& old =
        *Instantiate(*Templates::Get().Find("pass_popup_old"), &game.menu->Object()).Get<BattlePassPopupOld>();
    // This window is made from its template and not found among the others, so it is set up by
    // hand before it is shown.
    old.Init();
    old.Show();
    game.Run(2);
    // The track switches on the content of the rows around the view, so the first and last of
    // these levels tell where it has scrolled to.
    const auto visible = [&] {
        std::vector<int> levels;
        for (const Ref<BattlePassItem>& item : old.track->Items())
            if (item->content->IsActive()) levels.push_back(item->Level());
        return levels;
    };
    EXPECT_EQ(visible().front(), 1);
    EXPECT_LT(visible().back(), 9);
    old.track->ScrollToLevel(12, 0.2);
    game.Run(1);
    EXPECT_EQ(visible().back(), 12);
    EXPECT_GT(visible().front(), 4);
    // Level 1 must be back in view before its button can be tapped.
    old.track->ScrollToLevel(1, 0.2);
    game.Run(1);
    game.Tap(old.track->Items()[0]->free->collect->GetTransform().Position().Flat());
    game.Run(3);
    EXPECT_TRUE(game.IsTaken(1));
    game.Back();
    game.Run(2);
    EXPECT_TRUE(game.window.IsActive());
    game.ExpectAtRest();
}

// The player is led home, or where there is none, to the main board, and hears why.
TEST(Pass, EndsWithItsBoardOrItsWindowOpen) {
    for (const bool isInPass : {false, true})
        for (const bool hasHome : {false, true}) {
            SCOPED_TRACE(Format("{0} {1}", isInPass ? "pass" : "board", hasHome ? "home" : "no home"));
            Pass game;
            // A static setting, so it is given in each round, and before the event ends, when it
            // decides where the player is led.
            GameSettings::IsVisibleMeta = hasHome;
            if (isInPass) game.OpenPass();
            // At most 2 s are left from here. The first look comes after 3.5 s, while the toast is
            // up, and the second after 6 s, when the windows have changed.
            game.Event()->finish = static_cast<int>(GameRegister::Get<ServerClock>().Now()) + 2;
            game.Run(3.5);
            const auto words = game.menu->popupMessage->Object().GetAllBelow<Toast>();
            ASSERT_EQ(words.size(), 1u);
            EXPECT_EQ(words[0]->Object().GetBelow<Text>()->GetText(), Localization::Get().Translate("EventEnded"));
            game.Run(2.5);
            EXPECT_TRUE(GameRegister::Get<CurrentBoardContext>().IsMainBoard());
            // With a home the board's window closes as well; without one it stays open and shows
            // the main board.
            EXPECT_EQ(game.window.IsActive(), !hasHome);
            EXPECT_FALSE(game.popup.IsActiveAndEnabled());
            EXPECT_FALSE(TestShell::Find("ToggleBoard"));
            EXPECT_FALSE(TestShell::Find("EventButton"));
            game.ExpectAtRest();
        }
}

TEST(Pass, EndsWhileThePlayerReadsThatItIsBought) {
    Pass game;
    game.OpenPass();
    game.TapOn("Pass/Panel/Activation/Buy");
    game.Run(2);
    game.TapOn("Ok");
    game.Run(2);
    // The event ends behind the message that the pass is bought. That message stays open, and
    // closing it must cope with an event that is over.
    game.Event()->finish = static_cast<int>(GameRegister::Get<ServerClock>().Now()) + 2;
    game.Run(6);
    // Declared before the listener that writes to it, so that it is destroyed after it. Listening
    // starts here, so only errors from the closing onwards count.
    std::string errors;
    const LogListener listener([&](const LogLine& line) {
        if (line.kind == LogKind::Error) errors += line.message;
    });
    game.TapOn("PassBought/Panel/Close");
    game.Run(4);
    EXPECT_EQ(errors, "");
    EXPECT_FALSE(Windows::IsAnyOpen());
    game.ExpectAtRest();
}

}  // namespace
}  // namespace hearth
