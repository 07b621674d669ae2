/*
 * Moves items between the board and the strip of stored items below it by taps and drags, and
 * checks that the inventory, the board and the cells shown agree afterwards. It also covers a
 * strip that is rolling and one that is full. The inventory is filled directly, so the panel is
 * rebuilt and given a moment before a test asks where its places are.
 */
#include <gtest/gtest.h>

#include "BoardShell.h"
#include "engine/ui/CanvasGroup.h"

namespace hearth {
namespace {

struct StripGame : BoardShell {
    explicit StripGame(const std::string& stored) : BoardShell("TOOLS_1 - - TOOLS_2") {
        SampleBoard::Fill(player.inventory, stored);
        window.InventoryPanel->Rebuild();
        Run(0.1);
    }
};

TEST(InventoryStrip, GivesAndTakes) {
    // Each case plays in a game of its own with PAINT_1 to PAINT_3 in the strip and TOOLS_1 in
    // cell 0; cells 1 and 2 are free.
    struct Case {
        const char* what;
        std::function<void(StripGame&)> play;
        std::string inventory, firstCells;
    };
    // An item dropped 25 units to the left of a stored one goes in before it, 25 to the right
    // after it, and far beyond the last at the end. A drag of 300 sideways and only 10 up counts
    // as rolling and moves nothing.
    const Case cases[] = {
        {"a tap", [](StripGame& g) { g.Tap(g.PlaceInStrip(1)); }, "PAINT_1 PAINT_3", "TOOLS_1 PAINT_2 -"},
        {"rolled sideways", [](StripGame& g) { g.Drag(g.PlaceInStrip(1), g.PlaceInStrip(1) + Vector2{300, 10}); },
         "PAINT_1 PAINT_2 PAINT_3", "TOOLS_1 - -"},
        {"pulled up onto the board", [](StripGame& g) { g.Drag(g.PlaceInStrip(0), g.PlaceOf(2)); }, "PAINT_2 PAINT_3",
         "TOOLS_1 - PAINT_1"},
        {"exchanged for another", [](StripGame& g) { g.Drag(g.PlaceInStrip(0), g.PlaceOf(0)); },
         "TOOLS_1 PAINT_2 PAINT_3", "PAINT_1 - -"},
        {"before the second one", [](StripGame& g) { g.Drag(g.PlaceOf(0), g.PlaceInStrip(1) - Vector2{25, 0}); },
         "PAINT_1 TOOLS_1 PAINT_2 PAINT_3", "- - -"},
        {"after the second one", [](StripGame& g) { g.Drag(g.PlaceOf(0), g.PlaceInStrip(1) + Vector2{25, 0}); },
         "PAINT_1 PAINT_2 TOOLS_1 PAINT_3", "- - -"},
        {"beside them all", [](StripGame& g) { g.Drag(g.PlaceOf(0), {700, g.PlaceInStrip(0).y}); },
         "PAINT_1 PAINT_2 PAINT_3 TOOLS_1", "- - -"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        StripGame game("PAINT_1 PAINT_2 PAINT_3");
        c.play(game);
        game.Run(1.5);
        EXPECT_EQ(game.Inventory(), c.inventory);
        EXPECT_EQ(game.At(0) + " " + game.At(1) + " " + game.At(2), c.firstCells);
        std::string shown;
        // Read from the panel without another rebuild, so it must have followed the change by
        // itself.
        for (const auto& cell : game.window.InventoryPanel->Cells)
            shown += (shown.empty() ? "" : " ") + cell->Item()->ItemRes->Key();
        EXPECT_EQ(shown, c.inventory);
    }
}

TEST(InventoryStrip, TheTouchThatStopsItTakesNothingOut) {
    StripGame game("");
    // Thirty places make the strip long enough to roll.
    game.player.inventory.assign(30, nullptr);
    std::string stored;
    for (int i = 0; i < 30; ++i) stored += "PAINT_1 ";
    SampleBoard::Fill(game.player.inventory, stored);
    game.window.InventoryPanel->Rebuild();
    game.Run(0.1);
    const auto seen = [&] { return game.PlaceInStrip(0).x; };
    // The spot stays the same while the strip moves beneath it, so later touches there meet
    // another item than the fifth.
    const Vector2 finger = game.PlaceInStrip(4);
    game.Press(finger);
    // Five steps of 40 units without a pause, so the strip still has speed when it is let go after
    // 200.
    for (int i = 1; i <= 5; ++i) game.Move(finger - Vector2{40.0f * static_cast<float>(i), 0});
    game.Release(finger - Vector2{200, 0});
    const float released = seen();
    game.Run(0.2);
    ASSERT_LT(seen(), released - 50) << "it rolls on";
    // This touch only stops the strip. Pressing and letting go on one spot would otherwise count
    // as a tap and put an item into cell 1.
    game.Press(finger);
    const float held = seen();
    game.Run(0.5);
    EXPECT_FLOAT_EQ(seen(), held);
    game.Release(finger);
    EXPECT_EQ(game.At(1), "-");
    // The same spot again, now that the strip is at rest: this time it is a real tap.
    game.Tap(finger);
    EXPECT_EQ(game.At(1), "PAINT_1") << "this one was meant";
}

TEST(InventoryStrip, SaysThatItIsFull) {
    StripGame game("PAINT_1 PAINT_1 PAINT_1 PAINT_1 PAINT_1 PAINT_1");
    const CanvasGroup& label = *game.window.InventoryPanel->NoSpaceLabel;
    // All six places are taken, so the item returns to its cell and the label appears. It has its
    // full size after a second and is gone after two and a half.
    game.Drag(game.PlaceOf(0), game.PlaceInStrip(2));
    game.Run(1);
    EXPECT_EQ(game.At(0), "TOOLS_1");
    EXPECT_TRUE(label.Object().IsActive());
    EXPECT_EQ(label.GetTransform().LocalScale(), Vector3(1, 1, 1));
    game.Run(1.5);
    EXPECT_FALSE(label.Object().IsActive());
}

}  // namespace
}  // namespace hearth
