/*
 * Checks an event that has no board of its own: merges on the main board earn its points, and its
 * window pays out the levels they reach. Race starts the game, holds that window and can make
 * merges in bulk. Where the way to the points doesn't matter, tests use GainPoints and then show
 * the window, which claims what is waiting without a further tap. The rest is about timing: faults
 * in the exchange, coming home, other windows, a buff that runs out and the end of the event.
 */
#include "board/rules/BoardController.h"
#include "board/screen/rewards/PurchaseRewardsPopup.h"
#include "engine/animation/Animator.h"
#include "events/screen/PointsBar.h"
#include "events/screen/race/BoardLessEventPopup.h"
#include "tests/events/EventGame.h"
#include "ui/settings/SettingsMenu.h"

namespace hearth {
namespace {

struct Race : EventGame {
    Race() : EventGame(BookClub) {}

    std::string Progress() const { return popup.progress->label->GetText(); }
    // The merges of a player: both items lie there already.
    void Merge(int times) {
        BoardController& board = GameRegister::Get<BoardController>();
        for (int i = 0; i < times; ++i) {
            // Asked anew in each round, before the two cells are filled. At least two cells must
            // be empty.
            const std::vector<int> free = board.Geometry().EmptyCells();
            for (const int cell : {free[0], free[1]}) Put(player.mergeGrid, static_cast<std::size_t>(cell), "TOOLS_1");
            board.DropOnCell(free[0], true, free[1]);
            // The merged item is taken away again, or a long row of merges would fill the board.
            player.mergeGrid[static_cast<std::size_t>(free[1])] = nullptr;
        }
    }

    BoardLessEventPopup& popup = *Windows::Find<BoardLessEventPopup>();
};

TEST(Race, MergesBringItsAwardsOneAfterTheOther) {
    Race game;
    EXPECT_EQ(game.TextOf("RaceCell/Label"), "2 d\n21 h");
    game.TapOn("RaceCell");
    game.Run(1);
    EXPECT_EQ(game.Progress(), "0/40");
    game.Back();
    game.Run(1);

    const int energy = game.player.Energy(), credits = game.player.Credits();
    // A merge gives one point: 40 complete the first level, 60 the second, and the last 7 show as
    // 7/80.
    game.Merge(40 + 60 + 7);
    EXPECT_EQ(game.Event()->level, 2);
    game.Run(2);
    EXPECT_TRUE(TestShell::Find("RaceCell/Ready")->IsActive());
    game.TapOn("RaceCell");
    game.Run(1);
    game.Back();
    game.Run(0.5);
    EXPECT_TRUE(game.popup.IsActiveAndEnabled()) << "an award is on its way";
    game.Run(10);
    EXPECT_TRUE(game.IsTaken(1));
    EXPECT_TRUE(game.IsTaken(2));
    EXPECT_EQ(game.Progress(), "7/80");
    // The first level gives the 10 energy and the second the 2 credits, so both awards came from
    // one visit.
    EXPECT_EQ(game.player.Energy(), energy + 10);
    EXPECT_EQ(game.player.Credits(), credits + 2);
    EXPECT_FALSE(TestShell::Find("RaceCell/Ready")->IsActive());
    game.ExpectAtRest();
}

// Whatever goes wrong, the player can go on, and the award comes once. The claims of the pass go the same way.
TEST(Race, AnAwardIsNeitherLostNorDoubled) {
    for (const Fault::Kind kind : {Fault::Kind::Fail, Fault::Kind::LoseAnswer}) {
        SCOPED_TRACE(EnumName(kind));
        Race game;
        const int energy = game.player.Energy();
        game.GainPoints(40);
        game.server->Plan({.kind = kind, .exchange = 2});
        // When the answer is lost, the server may have paid already, so the second showing must
        // settle the award without paying again.
        game.popup.Show();
        game.Run(30);
        // After the fault the window has closed by itself, so the player isn't stuck in it.
        EXPECT_FALSE(game.popup.IsActiveAndEnabled());
        game.popup.Show();
        game.Run(10);
        EXPECT_TRUE(game.IsTaken(1));
        EXPECT_EQ(game.player.Energy(), energy + 10);
        game.ExpectAtRest();
    }
}

// The game believed in more points than the server has counted.
TEST(Race, ARefusedAwardIsNotOfferedForEver) {
    Race game;
    // This changes the game's own copy of the event, while GainPoints leads to claims that the
    // server accepts.
    EventTrack::AddPoints(*game.Event(), 40);
    game.popup.Show();
    game.Run(5);
    EXPECT_TRUE(GameRegister::Get<MessageBoxService>().IsShown());
    game.Back();
    game.Run(1);
    EXPECT_FALSE(game.popup.IsActiveAndEnabled());
    // The refusal takes the points back, or the window would make the same claim each time it
    // opens.
    EXPECT_EQ(game.Event()->level, 0);
    game.popup.Show();
    game.Run(1);
    EXPECT_EQ(game.Progress(), "0/40");
    game.ExpectAtRest();
}

TEST(Race, ItsAwardFliesOutOfTheBox) {
    Race game;
    game.GainPoints(40);
    game.popup.Show();
    EXPECT_LT(game.EnergySetsOutFrom(game.popup.animator->GetTransform()), 200);
    // Lets the flight play out before the game is taken down.
    game.Run(5);
}

TEST(Race, OpensByItselfWhenThePlayerComesHome) {
    Race game;
    game.Back();
    game.Run(3);
    EXPECT_FALSE(game.popup.IsActiveAndEnabled()) << "nothing waits there";
    game.OpenBoard();
    game.GainPoints(40);
    game.Back();
    // The window doesn't open at once: the screener is up first, and the window is there 1.5 s
    // after the player has left the board.
    game.Run(0.5);
    EXPECT_TRUE(game.menu->screener->IsActive());
    game.Run(1);
    EXPECT_TRUE(game.popup.IsActiveAndEnabled());
    game.Run(10);
    EXPECT_TRUE(game.IsTaken(1));
    game.ExpectAtRest();
}

TEST(Race, LetsAWindowThatWasQuickerGoFirst) {
    Race game;
    game.GainPoints(40);
    game.Back();
    // Half a second falls into the wait before the race opens its window, so the settings come
    // first. The race must hold back for as long as they are open and follow when they close.
    game.Run(0.5);
    SettingsMenu& other = *Windows::Find<SettingsMenu>();
    other.Show();
    game.Run(5);
    EXPECT_FALSE(game.popup.IsActiveAndEnabled());
    game.Back();
    game.Run(3);
    EXPECT_FALSE(other.IsActiveAndEnabled());
    EXPECT_TRUE(game.popup.IsActiveAndEnabled());
}

TEST(Race, ShowsThatMergesCountTwice) {
    Race game;
    const auto now = GameRegister::Get<ServerClock>().Now();
    // The buff lasts about 4 s. A merge counts 2 points under it, and the window shows its timer
    // after 1 s but no longer after 6 s.
    game.player.buffStates = {{.buffId = 6003, .expired = static_cast<int>(now) + 4}};
    game.Merge(1);
    EXPECT_EQ(game.Event()->experience, 2);
    game.popup.Show();
    game.Run(1);
    EXPECT_TRUE(game.popup.buffTimer->IsActiveAndEnabled());
    game.Run(5);
    EXPECT_FALSE(game.popup.buffTimer->IsActiveAndEnabled());
}

TEST(Race, EndsWithItsWindowOpen) {
    Race game;
    game.popup.Show();
    game.Run(1);
    game.Event()->finish = static_cast<int>(GameRegister::Get<ServerClock>().Now()) + 2;
    game.Run(4);
    EXPECT_FALSE(game.popup.IsActiveAndEnabled());
    EXPECT_FALSE(TestShell::Find("RaceCell"));
    // Once the event is over, a call to Show must leave the window closed.
    game.popup.Show();
    EXPECT_FALSE(game.popup.IsActiveAndEnabled());
}

}  // namespace
}  // namespace hearth
