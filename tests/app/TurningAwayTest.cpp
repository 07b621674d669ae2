/*
 * Plays one account on two devices and compares the uid of the item in one cell on the phone, on
 * the tablet and at the server. The fixture puts TurningAway on the ticker with a board whose
 * pending sale the test sets, and a touch or a change of focus then drives it. Losses must stay at
 * zero where the tablet's state is taken over. The last test uses a full board instead and lets a
 * late answer arrive during a drag.
 */
#include "app/start/TurningAway.h"
#include "board/rules/BoardScreen.h"
#include "engine/system/Application.h"
#include "engine/ui/Input.h"
#include "tests/board/OnlineGame.h"
#include "tests/data/sync/SyncGame.h"

namespace hearth {
namespace {

constexpr int Box = 4 * 7 + 2;  // a cell of the first board

// A cell of -1 means that no sale is pending; a test sets another number to hold one open.
struct BoardWithSale : BoardScreen {
    int PendingSaleCell() const override { return cell; }
    int cell = -1;
};

// A phone and a tablet lie side by side, both with an open game.
struct TurningAwayTest : SyncTest {
    TurningAwayTest() {
        Start();
        GameRegister::SetUnowned<BoardScreen>(board);
        GameRegister::Get<Ticker>().Add(GameRegister::Get<TurningAway>());
        Touch();
    }
    void Touch() {
        Input::Get().PressPointer(0, {});
        game->engine.RunFor(0.1, 0.02);
        Input::Get().ReleasePointer(0, {});
        game->engine.RunFor(1, 0.1);
    }
    int ServersUid() const { return ServersProfile().mergeGrid[Box]->uid; }
    // Nothing is really merged here: the item in the cell gets a fresh uid from the profile's own
    // counter, and that state is sent as a merge. The cell must hold an item at the server.
    int MergeOnTablet() {
        TestPlayer tablet = SamePlayer(*server);
        tablet.Login();
        const int uid = tablet.profile->mergeGrid[Box]->uid = ++tablet.profile->gridItemUidSeq;
        tablet.Sync({tablet.State({MergeActionType::Merge})});
        return uid;
    }

    BoardWithSale board;
};

TEST_F(TurningAwayTest, APauseTellsWhatWasPlayedAndTheNextTouchAsksForNews) {
    for (int day = 0; day < 2; ++day) {
        const int uid = game->Merge(Box);
        game->engine.RunFor(1);
        // One second of rest is too short to send anything, but after four in all the server must
        // know.
        EXPECT_NE(ServersUid(), uid);
        game->engine.RunFor(3);
        EXPECT_EQ(ServersUid(), uid);
        const int next = MergeOnTablet();
        // Without a touch the phone keeps its own item, however long the tablet's has been at the
        // server.
        game->engine.RunFor(30);
        EXPECT_EQ(game->UidAt(Box), uid);
        Touch();
        EXPECT_EQ(game->UidAt(Box), next);
        EXPECT_EQ(game->losses, 0);
        Clock::Get().Advance(3600);
        Touch();
    }
}

TEST_F(TurningAwayTest, WhoeverLeavesTheWindowTellsAndWhoeverComesBackAsks) {
    const int uid = game->Merge(Box);
    Application::Get().SetFocus(false);
    game->Settle();
    EXPECT_EQ(ServersUid(), uid);
    const int next = MergeOnTablet();
    Application::Get().SetFocus(true);
    game->Settle();
    EXPECT_EQ(game->UidAt(Box), next);
    EXPECT_EQ(game->losses, 0);
}

TEST_F(TurningAwayTest, ASaleCanBeTakenBackForAsLongAsBefore) {
    const int uid = game->Merge(Box);
    board.cell = 5;
    game->engine.RunFor(20);
    // Neither the long pause nor a new touch may send the merge while the sale is pending.
    Touch();
    EXPECT_NE(ServersUid(), uid);
    board.cell = -1;
    game->engine.RunFor(1);
    EXPECT_EQ(ServersUid(), uid);
}

// The first touch after a pause asks for news, and the answer comes while the finger is at work.
TEST(TurningAway, AnAnswerTakesNothingFromTheFinger) {
    OnlineGame game;
    game.OpenBoard();
    constexpr std::size_t From = 29, To = 33;
    const auto place = [&](std::size_t cell) { return game.window.SlotPosition(static_cast<int>(cell)).Flat(); };
    for (const double delay : {0.0, 0.1, 0.3, 0.6}) {
        SCOPED_TRACE(delay);
        // Each round needs a new pair, since the one before left a single TOOLS_3 in the second
        // cell.
        game.Put(game.player.mergeGrid, From, "TOOLS_2");
        game.Put(game.player.mergeGrid, To, "TOOLS_2");
        game.Run(62);
        ASSERT_FALSE(game.sync.HasPendingSync());
        // The delay has to be planned before the request that it shall hold up. The different
        // lengths let the answer come at different moments of the drag.
        game.server->Plan({.kind = Fault::Kind::Delay, .seconds = delay});
        game.sync.AskForNews();
        game.Press(place(From));
        for (float share = 0; share <= 1; share += 0.05f) game.Move(Lerp(place(From), place(To), share));
        game.Release(place(To));
        game.Run(5);
        EXPECT_FALSE(game.player.mergeGrid[From]);
        ASSERT_TRUE(game.player.mergeGrid[To]);
        EXPECT_EQ(game.player.mergeGrid[To]->ItemRes->Key(), "TOOLS_3");
    }
}

}  // namespace
}  // namespace hearth
