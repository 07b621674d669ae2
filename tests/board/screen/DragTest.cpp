/*
 * Plays drags over the board and the strip of the inventory and checks what lies where afterwards.
 * The first test runs a table of cases, each in a new shell: a gesture, sometimes with a change of
 * the data in its middle, then the two cells that matter and the state every drag has to leave
 * behind. The second one uses two fingers and checks that a drag listens only to the finger that
 * began it. Cells are read through At, with "-" for empty, "#" for webbed and "?" for hidden.
 */
#include <gtest/gtest.h>

#include "BoardShell.h"
#include "data/sync/ProgressSyncService.h"

namespace hearth {
namespace {

// Whatever becomes of a drag, the copy under the finger comes back to the pool, once, and the next drag can begin.
TEST(Drag, EndsWithNothingInTheAir) {
    // Cells count from 0 in the order of the words: 3 is webbed, 4 is empty, 6 is the bench, 8 and
    // 10 hold the boosters and 13 is hidden. The cases depend on these places, and all cells after
    // 13 are empty.
    const std::string board =
        "TOOLS_1 TOOLS_1 TOOLS_2 #TOOLS_2 - TOOLS_3 STOVE_3 "
        "HARVEST_2 SPLIT_BOOSTER_1 TOOL_BOX_3 TIER_UP_BOOSTER_1 TOOLS_8 TOOLS_8 ?TOOLS_1";
    struct Case {
        const char* what;
        std::function<void(BoardShell&)> play;
        std::string first, second;  // what then lies in the two cells of the case
        int firstCell, secondCell;
    };
    // No case sees what another one did, so both cells are given for the board as it was written.
    // For the swap, cell 0 held TOOLS_1 and cell 5 TOOLS_3, and they come out exchanged.
    const Case cases[] = {
        {"merge", [](BoardShell& s) { s.Drag(0, 1); }, "-", "TOOLS_2", 0, 1},
        {"merge with a webbed one", [](BoardShell& s) { s.Drag(2, 3); }, "-", "TOOLS_3", 2, 3},
        {"move", [](BoardShell& s) { s.Drag(0, 4); }, "-", "TOOLS_1", 0, 4},
        {"swap", [](BoardShell& s) { s.Drag(0, 5); }, "TOOLS_3", "TOOLS_1", 0, 5},
        {"onto a webbed one that differs", [](BoardShell& s) { s.Drag(0, 3); }, "TOOLS_1", "#TOOLS_2", 0, 3},
        {"two that can't get better", [](BoardShell& s) { s.Drag(11, 12); }, "TOOLS_8", "TOOLS_8", 11, 12},
        {"beside the board", [](BoardShell& s) { s.Drag(s.PlaceOf(0), {540, 1900}); }, "TOOLS_1", "-", 0, 4},
        {"back to its own cell", [](BoardShell& s) { s.Drag(s.PlaceOf(0), s.PlaceOf(0) + Vector2{30, 0}); }, "TOOLS_1",
         "-", 0, 4},
        {"onto what still looks like a carton",
         [](BoardShell& s) {
             // The data says that the carton is gone, but StopUpdate holds back the picture. The
             // two are equal and would merge, yet the drop must be refused as long as the player
             // can't see that.
             s.player.mergeGrid[13]->isHidden = false;
             s.window.SlotCells[13]->ItemCell()->StopUpdate = true;
             s.Drag(0, 13);
             s.window.SlotCells[13]->ItemCell()->StopUpdate = false;
         },
         "TOOLS_1", "#TOOLS_1", 0, 13},
        {"into a bench", [](BoardShell& s) { s.Drag(7, 6); }, "-", "STOVE_3", 7, 6},
        {"what a bench doesn't want", [](BoardShell& s) { s.Drag(0, 6); }, "TOOLS_1", "STOVE_3", 0, 6},
        {"a booster that splits", [](BoardShell& s) { s.Drag(8, 2); }, "TOOLS_1", "TOOLS_1", 8, 2},
        {"a booster for a generator", [](BoardShell& s) { s.Drag(10, 9); }, "-", "TOOL_BOX_3", 10, 9},
        {"into the inventory",
         [](BoardShell& s) { s.Drag(s.PlaceOf(0), s.window.InventoryPanel->GetTransform().Position().Flat()); }, "-",
         "TOOLS_1", 0, 1},
        {"into the full inventory",
         [](BoardShell& s) {
             // Six things fill the inventory, so the seventh has to go back to its cell. The strip
             // is rebuilt since the data was changed behind its back.
             SampleBoard::Fill(s.player.inventory, "TOOLS_4 TOOLS_4 TOOLS_4 TOOLS_4 TOOLS_4 TOOLS_4");
             s.window.InventoryPanel->Rebuild();
             s.Drag(s.PlaceOf(0), s.PlaceInStrip(0));
         },
         "TOOLS_1", "TOOLS_1", 0, 1},
        {"out of the inventory",
         [](BoardShell& s) {
             SampleBoard::Fill(s.player.inventory, "PAINT_1 PAINT_2");
             s.window.InventoryPanel->Rebuild();
             // Time has to pass before the places in the strip are read, so that the rebuilt cells
             // stand where they belong.
             s.Run(0.1);
             s.Drag(s.PlaceInStrip(1), s.PlaceOf(5));
         },
         "PAINT_2", "TOOLS_1", 5, 0},
        {"out of the inventory to nowhere",
         [](BoardShell& s) {
             SampleBoard::Fill(s.player.inventory, "PAINT_1");
             s.window.InventoryPanel->Rebuild();
             s.Run(0.1);
             s.Drag(s.PlaceInStrip(0), {540, 1900});
         },
         "TOOLS_1", "-", 0, 4},
        {"out of the inventory, from which it has just gone",
         [](BoardShell& s) {
             SampleBoard::Fill(s.player.inventory, "PAINT_1 PAINT_2");
             s.window.InventoryPanel->Rebuild();
             s.Run(0.1);
             s.Lift(s.PlaceInStrip(0), s.PlaceOf(4));
             // The item vanishes from the inventory while the finger holds its copy. The release
             // over the neighbour must then neither bring it back nor put it on the board.
             s.player.inventory[0] = nullptr;
             s.Move(s.PlaceInStrip(1));
             s.Release(s.PlaceInStrip(1));
         },
         "TOOLS_1", "-", 0, 4},
        {"the board closes under it",
         [](BoardShell& s) {
             s.Lift(s.PlaceOf(0), s.PlaceOf(4));
             // The closing itself ends the drag, so the release that follows finds nothing to
             // drop, and the thing stays in cell 0.
             s.window.InstantHide();
             s.Release(s.PlaceOf(4));
         },
         "TOOLS_1", "-", 0, 4},
        {"the board closes while it slides",
         [](BoardShell& s) {
             s.Drag(0, 4);
             // The move counts from the release on, and only the picture still slides. Closing may
             // cut the slide short but not undo the move.
             s.window.Hide({});
         },
         "-", "TOOLS_1", 0, 4},
        {"the server's state comes while it is over its match",
         [](BoardShell& s) {
             // The effect over a match shows that a drop would merge. The new state must end the
             // drag and the effect at once, so the release merges nothing and both things stay.
             s.Lift(s.PlaceOf(0), s.PlaceOf(1));
             EXPECT_TRUE(s.Find("SlamLoop"));
             GameRegister::Get<ProgressSyncService>().ProgressReverted.Raise();
             EXPECT_FALSE(s.Find("SlamLoop"));
             s.Release(s.PlaceOf(1));
         },
         "TOOLS_1", "TOOLS_1", 0, 1},
        {"the server's state comes in between",
         [](BoardShell& s) {
             s.Lift(s.PlaceOf(0), s.PlaceOf(4));
             // Here nobody announces the change. The release has to look at the data again, or the
             // held copy would put back a thing that no longer exists.
             s.player.mergeGrid[0] = nullptr;
             s.Release(s.PlaceOf(4));
         },
         "-", "-", 0, 4},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        BoardShell shell(board);
        // Taken before the gesture and compared at the end: one more would be a copy left in the
        // air, one less a cell given back twice.
        const std::size_t cells = shell.CellsInUse();
        c.play(shell);
        shell.Run(1);
        EXPECT_EQ(shell.At(c.firstCell), c.first);
        EXPECT_EQ(shell.At(c.secondCell), c.second);
        EXPECT_FALSE(shell.drag.DraggingItem || shell.drag.IsDragging);
        EXPECT_FALSE(shell.Find("SlamLoop")) << "nothing can be dropped any more";
        EXPECT_EQ(shell.CellsInUse(), cells);
        // Cases that close the window end here, as there is no board left to look at or to drag
        // on.
        if (!shell.window.IsActiveAndEnabled()) continue;
        // A cell must show its picture exactly when its slot holds something, or a thing would be
        // invisible or seen twice.
        for (const Ref<SlotCell>& slot : shell.window.SlotCells)
            EXPECT_EQ(slot->ItemCell()->Object().IsActive(), !slot->IsEmpty()) << "cell " << slot->Ix();
        // No case takes the thing out of cell 11, and cell 20 is empty in all of them, so this
        // drag can be tried after any case.
        shell.Lift(shell.PlaceOf(11), shell.PlaceOf(20));
        EXPECT_TRUE(shell.drag.IsDragging) << "the next one can be picked up";
        shell.Release(shell.PlaceOf(20));
    }
}

// A palm that rests on the board, or a second child.
TEST(Drag, KeepsToItsFinger) {
    BoardShell shell("TOOLS_1 PAINT_1 - - - - - - - - TOOLS_2");
    const auto place = [&](int cell) { return shell.PlaceOf(cell); };
    shell.Lift(place(0), place(4));
    // The second finger rests on an empty cell, and the first must still be able to drop its thing
    // on cell 4.
    shell.Press(place(8), 1);
    shell.Release(place(4));
    shell.Run(1);
    EXPECT_EQ(shell.At(4), "TOOLS_1");
    shell.Release(place(8), 1);

    // The second one swipes from where the thing lay, or was about to be pulled out of the bag.
    SampleBoard::Fill(shell.player.inventory, "PAINT_2");
    shell.window.InventoryPanel->Rebuild();
    shell.Run(0.1);
    // One round starts from the board and one from the strip. Both fingers press the same spot,
    // the first pulls the thing away, and the second swipes a little and lets go, which must not
    // end the drag of the first.
    for (const auto& [from, to] : {std::pair(place(4), 11), {shell.PlaceInStrip(0), 12}}) {
        shell.Press(from, 0), shell.Press(from, 1);
        shell.Move(place(9), 0);
        shell.Move(from + Vector2(20, 0), 1);
        shell.Release(from + Vector2(20, 0), 1);
        shell.Move(place(to), 0);
        shell.Release(place(to), 0);
        shell.Run(1);
        EXPECT_FALSE(shell.drag.DraggingItem) << "it hangs in the air";
        // Picks the thing up from where the first finger dropped it and carries it on, from 11
        // back to 4 or from 12 to 13. Had it not landed there, the cells checked below would be
        // wrong.
        shell.Drag(place(to), place(to == 11 ? 4 : 13));
        shell.Run(1);
    }
    EXPECT_EQ(shell.At(4) + " " + shell.At(13), "TOOLS_1 PAINT_2");

    // The second one to drag ends the first drag. Then each begins anew.
    shell.Lift(place(4), place(5));
    shell.Press(place(1), 1);
    shell.Move(place(2), 1);
    // The first finger was holding TOOLS_1 over cell 5. When the second one pulls at PAINT_1, that
    // drag ends and no new one begins yet, so TOOLS_1 stays in cell 4.
    EXPECT_FALSE(shell.drag.IsDragging);
    shell.Release(place(2), 1);
    shell.Press(place(1), 1);
    shell.Move(place(2), 1);
    // The first finger is still down but owns nothing now. Neither its move to cell 12 nor its
    // release may touch the drag that the second finger has begun afresh.
    shell.Move(place(12));
    EXPECT_NEAR(shell.drag.DraggingItem->Position().x, place(2).x, 1);
    shell.Release(place(12));
    EXPECT_TRUE(shell.drag.IsDragging);
    // Only the release of the finger that holds the thing drops it, so PAINT_1 lands in cell 2.
    shell.Release(place(2), 1);
    shell.Run(1);
    EXPECT_EQ(shell.At(4) + " " + shell.At(2), "TOOLS_1 PAINT_1");
}

}  // namespace
}  // namespace hearth
