/*
 * Checks which pairs of cells the board points out as worth merging, and when. Each case builds a
 * small board, hands the task service an order that keeps some items back, resets the hint
 * controller and then samples the cells while time runs. The orders must be in place before the
 * reset, so that the waiting time starts with them known.
 */
#include <gtest/gtest.h>

#include <set>

#include "BoardShell.h"
#include "board/screen/MergeHintController.h"
#include "data/sync/TaskService.h"

namespace hearth {
namespace {

// Which cells pulse during the next so many seconds: pairs such as "0+3".
std::set<std::string> HintsOf(BoardShell& shell, double seconds) {
    // A pair that pulses again is counted once, and moments without a pulse add nothing. Two pairs
    // in turn give "0+1" and "2+3", while four cells pulsing together would give "0+1+2+3" and
    // fail.
    std::set<std::string> pairs;
    for (double passed = 0; passed < seconds; passed += 0.1) {
        shell.Run(0.1);
        std::string cells;
        for (const Ref<SlotCell>& slot : shell.window.SlotCells)
            if (GameRegister::Get<MergeHintController>().IsHinted(*slot->ItemCell()))
                cells += (cells.empty() ? "" : "+") + std::to_string(slot->Ix());
        if (!cells.empty()) pairs.insert(cells);
    }
    return pairs;
}

TEST(MergeHint, PointsAtWhatIsWorthMerging) {
    using Pairs = std::set<std::string>;
    struct Case {
        const char *what, *board;
        std::vector<int> ordered;  // cells whose items an order asks for
        Pairs pairs;
    };
    const Case cases[] = {
        {"the only pair", "TOOLS_1 - TOOLS_1 TOOLS_2", {}, {"0+2"}},
        {"one after the other", "TOOLS_1 TOOLS_1 PAINT_1 PAINT_1", {}, {"0+1", "2+3"}},
        {"webbed ones first", "TOOLS_1 TOOLS_1 PAINT_1 #PAINT_1", {}, {"2+3"}},
        {"not two webbed ones", "#PAINT_1 #PAINT_1", {}, {}},
        {"not what is hidden", "PAINT_1 ?PAINT_1", {}, {}},
        {"not the best there is", "TOOLS_8 TOOLS_8", {}, {}},
        {"one is kept for an order", "TOOLS_1 TOOLS_1 TOOLS_1", {0}, {"0+1"}},
        {"all are kept for orders", "TOOLS_1 TOOLS_1 TOOLS_1", {0, 0, 0}, {}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        BoardShell shell(c.board);
        QuestTaskStructure task{.id = 1};
        // A cell named several times asks for several items of its kind. Of three TOOLS_1, {0}
        // keeps one and leaves a pair, while {0, 0, 0} leaves none.
        for (const int cell : c.ordered) task.requiredItems.push_back(shell.board.GetItem(cell, true)->itemId);
        GameRegister::Get<TaskService>().UpdateActiveTasks({.activeTasks = {task}});
        GameRegister::Get<MergeHintController>().Reset();
        // Nothing may pulse in the first 0.8 s after the reset. The next 7 s are long enough for
        // two pairs to take turns.
        EXPECT_EQ(HintsOf(shell, 0.8), Pairs());
        EXPECT_EQ(HintsOf(shell, 7), c.pairs);
        shell.TapCell(0);
        EXPECT_EQ(HintsOf(shell, 0.8), Pairs()) << "the player does something";
    }
}

}  // namespace
}  // namespace hearth
