/*
 * Measures how fast an event's board moves on with the shipped tables. A simple player merges
 * whatever fits and taps generators until the energy of a session is gone, then the level is read
 * from the server's profile, not from the client's. The bounds in the test tie the tables to a
 * pace, so changing their numbers can make it fail without any change of code.
 */
#include "board/rules/BoardController.h"
#include "board/rules/RechargeService.h"
#include "data/model/CurrentBoardContext.h"
#include "data/resources/CurrencyItemResource.h"
#include "economy/rules/EnergyService.h"
#include "tests/data/sync/SyncGame.h"

namespace hearth {
namespace {

// Plays an event's board of the shipped tables, and takes whatever can be merged.
struct EventBoardPace : SyncTest {
    void Begin(int boardId) {
        // The old game goes first, then its server, and only then the folder with the tables that
        // the new server is opened on.
        game.reset();
        server.reset();
        std::filesystem::remove_all(folder.path);
        std::filesystem::create_directories(folder.path);
        LeaveOneEvent(CopyTables(folder.path / "tables", ShippedTables()), boardId, ShippedTables());
        OpenServer(folder.path / "tables");
        Start();
        GameRegister::Get<Ticker>().Add(GameRegister::Get<RechargeService>());
        GameRegister::Get<CurrentBoardContext>().BoardId = boardId;
        board = &GameRegister::Get<BoardController>();
    }
    // Offers the free and visible items in the order of their cells, and stops at the first one
    // for which the callback did something.
    template <class Take>
    bool Find(Take take) {
        for (int cell = 0; cell < BoardGridGeometry::Cells; ++cell) {
            const BoardController::Item item = board->GetItem(cell, true);
            if (item && !item->isLocked && !item->isHidden && take(cell, item)) return true;
        }
        return false;
    }
    bool Merge() {
        return Find([&](int from, const auto& item) {
            for (int to = 0; to < BoardGridGeometry::Cells; ++to) {
                const BoardController::Item target = board->GetItem(to, true);
                // A target may be locked, unlike the item that is moved, so merging can also reach
                // locked cells.
                if (to == from || !target || target->isHidden || !board->GetMergeResult(*item, *target)) continue;
                board->DropOnCell(from, true, to);
                return true;
            }
            return false;
        });
    }
    bool Tap(bool currency) {
        return Find([&](int cell, const auto& item) {
            const bool isCurrency = item->ItemRes->template Is<CurrencyItemResource>();
            return isCurrency == currency && item->StoredItemsTotal() > 0 && board->TapGenerator(cell);
        });
    }
    // Answers the level that the server has counted.
    int Play(int energy) {
        game->profile.SetEnergy(energy);
        for (int idle = 0; idle < 100;) {
            // The order matters: merging makes room, generators fill it, and currency is only
            // tapped when no cell is empty. With nothing left to do, the session ends at zero
            // energy, or after 100 idle rounds.
            if (Merge() || Tap(false) || (board->Geometry().EmptyCells().empty() && Tap(true)))
                idle = 0;
            else if (game->profile.Energy() == 0)
                break;
            else
                ++idle;
            game->engine.RunFor(2, 1);
        }
        // Leftover energy means that the player got stuck, and the level would say nothing about
        // the pace.
        EXPECT_EQ(game->profile.Energy(), 0) << "the board is full";
        while (Tap(true)) continue;
        game->sync.SyncNow();
        game->Settle();
        return ServersProfile().gameBoards.at(0).level;
    }

    BoardController* board = nullptr;
};

// Four days with three sessions each, in which a third of the energy goes there.
TEST_F(EventBoardPace, BringsItsPresentsInFourDays) {
    for (const int boardId : {1, 3}) {
        SCOPED_TRACE(boardId);
        Begin(boardId);
        std::string levels;
        int reached = 0;
        for (int session = 0; session < 12; ++session) {
            const int level = Play(40);
            levels += " " + std::to_string(level);
            // Twelve sessions of 40 make 480 energy. In the first six, each one must bring a new
            // level.
            if (session < 6) EXPECT_GT(level, reached) << "nothing new in session " << session + 1;
            reached = level;
        }
        std::printf("Board %d, level after each session:%s\n", boardId, levels.c_str());
        EXPECT_GE(reached, 12) << "the last present is out of reach";
        EXPECT_LE(reached, 24) << "too easy";
    }
}

}  // namespace
}  // namespace hearth
