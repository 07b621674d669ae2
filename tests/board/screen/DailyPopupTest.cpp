/*
 * Follows the daily tasks from the deed on the board to the reward in the popup and on to the next
 * day. DailyGame climbs to the level that has them, starts the service and opens the board, and Do
 * then reports merges or spending as the game would. The tests show the popup or tap its cell, let
 * the rewards fly, and compare the counts of the service with the texts on the screen. They also
 * cover leaving too early and a server that fails.
 */
#include <gtest/gtest.h>

#include "board/rules/BoardController.h"
#include "board/rules/daily/DailyQuestService.h"
#include "board/screen/daily/DailyQuestPopup.h"
#include "core/LocalizedText.h"
#include "protocol/record/ProfileRecords.h"
#include "tests/board/OnlineGame.h"
#include "tests/data/sync/NextLevel.h"
#include "tests/server/TestTables.h"
#include "ui/hud/TopMenu.h"
#include "ui/popups/Windows.h"

namespace hearth {
namespace {

// A player of the level from which on there is something to do each day, on the board.
struct DailyGame : OnlineGame {
    // The tables are set before the server opens, and the service starts only at level 3, with the
    // catalogue of products from the last level applied. The board opens last, when the tasks are
    // there to be shown.
    DailyGame() {
        OpenServerAgain([this] { SetDailyQuests(tables); });
        GainExperience(100);
        while (player.Level() < 3) {
            AskForNextLevel(
                [this](const LevelUpResponse& response) { player.ApplyProductsCatalog(*response.productsCatalog); });
            Run(1);
        }
        daily.Init();
        daily.Begin();
        OpenBoard();
    }
    // A merge is announced by the controller's event as well as recorded, and it needs a thing in
    // cell 30 to name as the result. Credits change in the profile and in the balance of the
    // action by the same amount: five times with -1 takes five credits in five actions.
    void Do(MergeActionType action, int times, int credits = 0) {
        for (int i = 0; i < times; ++i) {
            if (action == MergeActionType::Merge)
                GameRegister::Get<BoardController>().OnItemsMerged.Raise(0, 1, player.mergeGrid[30]->ItemRes, false, 0);
            if (credits != 0) player.AddCredits(credits);
            MergeActionStructure done{.action = action};
            if (credits != 0) done.balance = {{.assetKind = AssetKind::CREDITS, .count = credits}};
            sync.RecordAction(done);
        }
    }
    ResourceManager& Resources() const { return GameRegister::Get<ResourceManager>(); }
    int Required(ProductType type) const { return daily.Find(type)->progress->required; }

    DailyQuestService& daily = GameRegister::Get<DailyQuestService>();
    DailyQuestPopup& popup = *Windows::Find<DailyQuestPopup>();
};

TEST(DailyPopup, HandsOutWhatIsDone) {
    DailyGame game;
    ASSERT_TRUE(game.daily.IsActive());
    // The day has only just begun, so a little less than 24 hours are left, and they read as 23
    // and 59.
    EXPECT_EQ(game.TextOf("DailyCell/Progress/Time"),
              "23 " + LocalizedText::Localize("HoursShort") + "\n59 " + LocalizedText::Localize("MinutesShort"));
    EXPECT_EQ(game.TextOf("DailyCell/Progress"), "0/3");
    game.Do(MergeActionType::Merge, game.Required(ProductType::DailyQuest_MergeItems));
    game.Run(3);
    EXPECT_EQ(game.TextOf("DailyCell/Progress"), "1/3");
    EXPECT_TRUE(TestShell::Find("DailyCall")) << "it is told";
    const int credits = game.player.Credits();
    game.TapOn("DailyCell");
    game.Run(1.5);
    EXPECT_GT(game.player.Credits(), credits);
    // The profile has the reward as soon as it is handed out, but the counter waits for the flying
    // credits and shows the old sum until they land.
    const Text& counter = *TopMenu::Get().credits;
    EXPECT_EQ(counter.GetText(), std::to_string(credits)) << "they haven't flown there yet";
    game.Run(6.5);
    EXPECT_EQ(counter.GetText(), std::to_string(game.player.Credits()));
    EXPECT_EQ(game.daily.CountTasks(true).done, 1);
    game.Back();
    game.Run(1);
    EXPECT_FALSE(game.popup.IsActiveAndEnabled());

    // Takes one credit with each action, as many as the task for spending asks for.
    game.Do(MergeActionType::Sell, game.Required(ProductType::DailyQuest_SpentCredits), -1);
    game.Run(1);
    // Shown twice in a row, the popup must still hand out the reward once: the count goes from 1
    // to 2.
    game.popup.Show();
    game.popup.Show();
    game.Run(8);
    EXPECT_EQ(game.daily.CountTasks(true).done, 2);
}

// Whoever wants to leave while a reward flies needn't ask twice.
TEST(DailyPopup, ClosesWhenTheRewardHasCome) {
    for (const bool isByKey : {false, true}) {
        // The wish to leave comes early, in the middle and late in the handing out, each time by
        // the key and by the button, which makes six games.
        for (const double after : {0.5, 1.5, 3.0}) {
            SCOPED_TRACE(Format("{0} s, {1}", after, isByKey ? "back key" : "X"));
            DailyGame game;
            game.Do(MergeActionType::Merge, game.Required(ProductType::DailyQuest_MergeItems));
            game.TapOn("DailyCell");
            game.Run(after);
            isByKey ? game.Back() : game.TapOn("DailyQuestPopup/Panel/Close");
            // Half a second after the wish the popup has to be still open, and within the next
            // five it must close without being asked again.
            game.Run(0.5);
            EXPECT_TRUE(game.popup.IsActiveAndEnabled()) << "it hands out a reward";
            game.Run(5);
            EXPECT_FALSE(game.popup.IsActiveAndEnabled());
            EXPECT_EQ(game.daily.CountTasks(true).done, 1);
            EXPECT_TRUE(game.window.IsActiveAndEnabled());
            // The wish to close was meant for that one time. If it were kept, the popup would
            // vanish again right after it opens.
            game.popup.Show();
            game.Run(2);
            EXPECT_TRUE(game.popup.IsActiveAndEnabled()) << "that is over";
        }
    }
}

// Whoever leaves the board while it is told has read it.
TEST(DailyPopup, ACallDoesNotWaitForThePlayersReturn) {
    DailyGame game;
    game.Do(MergeActionType::Merge, game.Required(ProductType::DailyQuest_MergeItems));
    game.Run(3);
    ASSERT_TRUE(TestShell::Find("DailyCall"));
    // The window goes while the call is still on the screen. Ten seconds later the board is back,
    // and the call must not start over.
    game.window.InstantHide();
    game.Run(10);
    game.OpenBoard();
    EXPECT_FALSE(TestShell::Find("DailyCall"));
}

// All is done, and the day's own reward comes last; the next day begins by itself.
TEST(DailyPopup, ADayAndTheNextMorning) {
    DailyGame game;
    game.Do(MergeActionType::Merge, game.Required(ProductType::DailyQuest_MergeItems));
    game.Do(MergeActionType::Sell, game.Required(ProductType::DailyQuest_SpentCredits), -1);
    for (int i = 0; i < game.Required(ProductType::DailyQuest_CompleteTasks); ++i) {
        // The size is read before the new uid is added, so the first required item goes to cell 30
        // and the next to 31. The tasks check the uids, so the items have to lie on the grid
        // first.
        std::vector<int> uids;
        for (const int id : game.tasks.ActiveTasks().front().requiredItems)
            uids.push_back(game.Put(game.player.mergeGrid, 30 + uids.size(), game.Resources().GetItem(id)->Key())->uid);
        game.tasks.CompleteTask(game.tasks.ActiveTasks().front(), uids, nullptr);
        game.Run(5);
    }
    // Asked with false before the popup has handed out anything, and with true below, when it has.
    EXPECT_EQ(game.daily.CountTasks(false).done, 3);
    game.popup.Show();
    // Long enough for the rewards to come one after the other, with that of the day behind them.
    game.Run(25);
    EXPECT_EQ(game.daily.CountTasks(true).done, 3);
    EXPECT_FALSE(game.popup.IsActiveAndEnabled()) << "it closes by itself";
    EXPECT_FALSE(game.daily.IsActive());

    // A whole day in seconds, 24 * 60 * 60. No restart follows, so the service has to notice the
    // new day while it runs.
    Clock::Get().Advance(86400);
    game.Run(10);
    EXPECT_TRUE(game.daily.IsActive());
    EXPECT_EQ(game.TextOf("DailyCell/Progress"), "0/3");
}

TEST(DailyPopup, ALostServerLeavesTheScreenFree) {
    // The failure hits the first, second or third exchange that follows, each in a game of its
    // own, since the handing out can break off at any of them.
    for (const int exchange : {1, 2, 3}) {
        SCOPED_TRACE(exchange);
        DailyGame game;
        game.Do(MergeActionType::Merge, game.Required(ProductType::DailyQuest_MergeItems));
        game.server->Plan({.kind = Fault::Kind::Fail, .exchange = exchange});
        game.popup.Show();
        game.Run(30);
        // Neither the popup nor the overlay may stay after the failure, as both would keep the
        // player from the board.
        EXPECT_FALSE(game.popup.IsActiveAndEnabled());
        EXPECT_FALSE(GameRegister::Get<LoadingOverlay>().IsShown());
        while (GameRegister::Get<MessageBoxService>().IsShown()) game.Back(), game.Run(1);
        // Asked again, the popup must bring the task to its end, counted once, whichever exchange
        // was lost.
        game.popup.Show();
        game.Run(8);
        EXPECT_EQ(game.daily.CountTasks(true).done, 1);
    }
}

}  // namespace
}  // namespace hearth
