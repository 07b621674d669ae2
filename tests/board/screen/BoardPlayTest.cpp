/*
 * Plays the whole board screen with random gestures and checks that it comes to rest in good
 * order. Each seed gives a run of 500 gestures, most of them without any pause, so that new ones
 * arrive while earlier movements are still under way. Errors are collected from the log meanwhile.
 * After a rest, the cells shown must agree with the slots they belong to.
 */
#include <gtest/gtest.h>

#include "BoardShell.h"
#include "board/screen/infopanel/SellDialog.h"
#include "engine/base/Log.h"

namespace hearth {
namespace {

// Somebody who taps and drags without any sense, faster than anything comes to rest.
TEST(BoardPlay, StandsWhateverTheFingerDoes) {
    for (const std::uint64_t seed : {1, 2, 3, 4}) {
        SCOPED_TRACE(seed);
        BoardShell shell(
            "TOOL_BOX_4 TOOLS_1 TOOLS_1 TOOLS_3 PAINT_2 PAINT_2 ?TOOLS_4 TOOLS_2 PLANTER_3 FLOWERS_1 FLOWERS_2 TOOLS_5 "
            "#PAINT_3 ?HONEY_3 FLOWERS_2 FLOWERS_1 - HARVEST_2 HARVEST_3 #TOOLS_3 ?TOOLS_5 HIVE_3 HONEY_1 - - STOVE_3 "
            "#FLOWERS_4 ?CRYSTALS_2 HONEY_1 BAKERY_2 TOOL_BOX_3 TOOL_BOX_3 COINS_2 #HARVEST_4 ?CHEST_1 CHEST_1 CHEST_1 "
            "REWARD_BOX_1 ENERGY_2 EXP_2 #TOOLS_6 ?PAINT_5 SPLIT_BOOSTER_1 TIER_UP_BOOSTER_1 CRYSTALS_4 "
            "CLONE_ITEM_BOOSTER_1");
        std::string errors;
        // Any kind of line other than a message or a warning counts as an error and is kept for
        // the check at the end.
        const LogListener listener([&](const LogLine& line) {
            if (line.kind != LogKind::Message && line.kind != LogKind::Warning) errors += line.message + "\n";
        });
        int merges = 0, drops = 0;
        shell.board.OnItemsMerged.Add([&](int, int, const auto&, bool, int) { ++merges; });
        shell.board.OnItemDropped.Add([&](int, int, const auto&, bool, bool) { ++drops; });
        Random random(seed);
        const auto anywhere = [&] { return Vector2{random.Float(20, 1060), random.Float(20, 1780)}; };
        const auto anyCell = [&] { return random.Int(0, BoardGridGeometry::Cells); };
        // Two random cells would seldom match, so this looks for a second cell with the same
        // content, to get merges. Without one, any cell will do.
        const auto equalOf = [&](int cell) {
            for (int other = 0; other < BoardGridGeometry::Cells; ++other)
                if (other != cell && shell.At(other) == shell.At(cell)) return other;
            return anyCell();
        };
        for (int i = 0; i < 500; ++i) {
            const int cell = anyCell(), what = random.Int(0, 10);
            // Of ten values five drag towards an equal item, three tap a cell twice, one drags
            // between any two points and one taps anywhere.
            if (what < 5)
                shell.Drag(cell, equalOf(cell));
            else if (what < 8)
                shell.TapCell(cell), shell.TapCell(cell);
            else if (what < 9)
                shell.Drag(anywhere(), anywhere());
            else
                shell.Tap(anywhere());
            // An open dialog is answered at once, by chance one way or the other, before the next
            // gesture.
            if (shell.window.sellDialog->Object().IsActive()) shell.TapOn(random.Int(0, 2) == 0 ? "Confirm" : "Cancel");
            // Only about one gesture in ten is followed by a pause.
            if (random.Int(0, 10) == 0) shell.Run(0.5);
        }
        shell.Run(12);  // all bubbles have burst
        // One cell for each slot, and one more while the inbox holds something. It is counted anew
        // each time, as the inbox may change during the wait.
        const auto cells = [&] { return shell.window.SlotCells.size() + !shell.player.inbox.empty(); };
        for (int i = 0; i < 20 && shell.CellsInUse() != cells(); ++i)
            shell.Run(0.1);  // the hive may just have given honey
        EXPECT_EQ(errors, "");
        EXPECT_FALSE(shell.drag.DraggingItem);
        EXPECT_GT(merges + drops, 10) << "a finger that does nothing finds nothing";
        EXPECT_EQ(shell.CellsInUse(), cells());
        for (const Ref<SlotCell>& slot : shell.window.SlotCells) {
            const ItemCell& cell = *slot->ItemCell();
            // An item whose sale is pending is hidden although its slot is not empty yet.
            const bool isSold = slot->Ix() == shell.window.PendingSellIx();
            EXPECT_EQ(cell.Object().IsActive(), !slot->IsEmpty() && !isSold) << "cell " << slot->Ix();
            EXPECT_FALSE(cell.StopUpdate) << "cell " << slot->Ix();
            // A movement that was cut off could leave the cell shrunken or enlarged.
            EXPECT_NEAR(cell.GetTransform().LocalScale().x, 1, 0.2f) << "cell " << slot->Ix();
        }
    }
}

}  // namespace
}  // namespace hearth
