/*
 * Checks selling on the merge board, where a sale first stays pending and can be undone. While it
 * is pending the cell's picture is hidden and the stars already fly to the counter, but the item
 * and the star total in the profile are unchanged. The next thing the player or the game does
 * completes the sale; an undo or a reverted progress drops it. The window keeps the pending cell
 * as an index, with -1 for none, so several cases swap items or boards under that index. Others
 * cover the question asked before a filled bench is sold and the use of two fingers.
 */
#include <gtest/gtest.h>

#include "BoardShell.h"
#include "board/screen/infopanel/SellDialog.h"
#include "core/LocalizedText.h"
#include "data/model/GameBoardParams.h"
#include "data/resources/BenchRecipeResource.h"
#include "data/resources/ResourceManager.h"
#include "data/sync/ProgressSyncService.h"
#include "engine/system/Application.h"
#include "engine/ui/Button.h"

namespace hearth {
namespace {

constexpr int EventBoard = 7;

// The main board has something to sell in cell 0 and a second item to tap in cell 1. The event
// board also has an item in cell 0, so a sale carried out on the wrong board would be noticed.
struct SaleGame : BoardShell {
    SaleGame() : BoardShell("FLOWERS_5 TOOLS_1") {
        // Read while the item is still on the board, for comparison after it has gone.
        price = board.GetItem(0, true)->ItemRes->sellPrice;
        const auto event = MakeShared<GameBoardParams>();
        event->boardId = EventBoard;
        event->mergeGrid.assign(PlayerProfile::gridSize, nullptr);
        event->mergeGrid[0] = SampleBoard::Make("FLOWERS_6");
        player.gameBoards = {event};
        stars = player.Stars();
    }
    // Leaves the sale pending, not done: the index is 0 and the picture is hidden, but the profile
    // has no new stars yet. A test has to complete it or take it back.
    void Sell() {
        TapCell(0);
        Run(0.5);
        TapOn("Sell");
        Run(0.1);
        EXPECT_EQ(window.PendingSellIx(), 0);
        EXPECT_FALSE(window.SlotCells[0]->ItemCell()->Object().IsActive());
        EXPECT_EQ(player.Stars(), stars);
    }
    int stars, price;
};

// Whatever the player does next, exactly this item is sold, once.
TEST(Sale, IsDoneByGoingOn) {
    // One entry for each way to go on. None of them touches the sale directly, so the window has
    // to complete it by itself.
    const std::pair<const char*, std::function<void(SaleGame&)>> ways[] = {
        {"a tap on another item", [](SaleGame& g) { g.TapCell(1); }},
        {"a tap on the same cell", [](SaleGame& g) { g.window.InventoryPanel->Rebuild(), g.TapCell(1); }},
        {"a drag", [](SaleGame& g) { g.Drag(1, 3); }},
        {"the board closes", [](SaleGame& g) { GameSettings::IsVisibleMeta = true, g.window.Hide({}); }},
        {"the board closes at once", [](SaleGame& g) { g.window.InstantHide(); }},
        {"the board of an event opens",
         [](SaleGame& g) { g.window.Show(EventBoard, PopupAnimationKind::DownUpBounce); }},
        {"the player turns to something else", [](SaleGame&) { Application::Get().SetFocus(false); }},
        {"the game ends", [](SaleGame&) { Application::Get().End(); }},
        {"the server is told", [](SaleGame&) { GameRegister::Get<ProgressSyncService>().SyncStarting.Raise(); }},
    };
    for (const auto& [name, go] : ways) {
        SCOPED_TRACE(name);
        SaleGame game;
        game.Sell();
        go(game);
        game.Run(1);
        // Exactly one price is added: with 100 stars and a price of 7 the result is 107, neither
        // 100 nor 114.
        EXPECT_EQ(game.player.Stars(), game.stars + game.price);
        EXPECT_FALSE(game.player.mergeGrid[0]);
        EXPECT_TRUE(game.player.gameBoards[0]->mergeGrid[0]) << "of the other board nothing is sold";
        EXPECT_EQ(game.window.PendingSellIx(), -1);
    }
}

TEST(Sale, CanBeTakenBack) {
    SaleGame game;
    game.Sell();
    // The counter on the screen runs ahead of the profile here, which still has the old total. The
    // undo therefore has to bring the counter back as well.
    game.Run(2.5);  // the stars have landed
    EXPECT_EQ(game.TextOf("Stars/Count"), std::to_string(game.stars + game.price));
    game.TapOn("Undo");
    game.Run(0.5);
    // This tap would complete a sale that was still pending. That the item and the stars stay as
    // they were shows that the undo has dropped it.
    game.TapCell(1);
    game.Run(0.1);
    EXPECT_EQ(game.At(0), "FLOWERS_5");
    EXPECT_EQ(game.player.Stars(), game.stars);
    EXPECT_EQ(game.TextOf("Stars/Count"), std::to_string(game.stars));
    EXPECT_TRUE(game.window.SlotCells[0]->ItemCell()->Object().IsActive());
}

// The player goes on while the stars are still on their way.
TEST(Sale, CountsItsStarsOnce) {
    SaleGame game;
    game.Sell();
    for (int frame = 0; frame < 60; ++frame) {
        // Completes the sale 0.6 s into the 3 s watched. The profile gains the price while flying
        // stars are still adding to the counter, so counting both would push it past the sum. Each
        // frame is checked because such a jump could be brief.
        if (frame == 12) game.TapCell(1);
        game.Run(0.05);
        ASSERT_LE(std::stoi(game.TextOf("Stars/Count")), game.stars + game.price) << frame;
    }
    EXPECT_EQ(game.TextOf("Stars/Count"), std::to_string(game.stars + game.price));
}

TEST(Sale, BringsNothingWhenTheServerTakesItBack) {
    SaleGame game;
    game.Sell();
    GameRegister::Get<ProgressSyncService>().ProgressReverted.Raise();
    // The waits add up, so the checks come at 0 s, 1 s and 3 s. Stars already in flight must not
    // add anything when they arrive.
    for (const double seconds : {0.0, 1.0, 2.0}) {
        game.Run(seconds);
        EXPECT_EQ(game.TextOf("Stars/Count"), std::to_string(game.stars)) << seconds;
    }
}

// The sold thing's cell is the only free one.
TEST(Sale, OnAFullBoardMakesRoomForTheBag) {
    SaleGame game;
    // Goes through the cells by reference, so that the empty ones are filled in the profile
    // itself.
    for (auto& cell : game.player.mergeGrid)
        if (!cell) cell = SampleBoard::Make("TOOLS_8");
    SampleBoard::Fill(game.player.inventory, "PAINT_1");
    // The bag was changed behind the panel's back, so the strip has to be built anew before its
    // first place can be tapped.
    game.window.InventoryPanel->Rebuild();
    game.Run(1);
    game.Sell();
    // One tap does two things in a fixed order: it completes the sale, which frees cell 0, and
    // then moves the item from the bag into it. The expected text ends in a space because the bag
    // is empty.
    game.Tap(game.PlaceInStrip(0));
    game.Run(1);
    EXPECT_EQ(game.At(0) + " " + game.Inventory(), "PAINT_1 ");
}

// What lies in a bench or is ready there goes with it.
TEST(Sale, AsksBeforeABenchGoesWithWhatIsInIt) {
    SaleGame game;
    const Shared<GridItem> bench = SampleBoard::Make("STOVE_3");
    // The item shares its resource with others of its kind. A copy takes the new price, so that it
    // does not change for them too.
    const auto kind = MakeShared<ItemResource>(*bench->ItemRes);
    kind->sellPrice = 5;
    bench->ItemRes = kind;
    game.player.mergeGrid[0] = bench;
    const Shared<const BenchRecipeResource> recipe = kind->benchRecipes.front();
    const struct {
        const char* what;
        std::function<void()> fill;
        int named;
    } cases[] = {{"filled", [&] { bench->containedItems[1] = GridItem::ToStructure(SampleBoard::Make("TOOLS_1")); },
                  SampleBoard::Make("TOOLS_1")->itemId},
                 {"ready",
                  [&] {
                      // Both cases use the same bench, so what the first one put in has to be
                      // taken out before the results are laid ready.
                      bench->containedItems[1] = nullptr;
                      bench->guaranteedItems = recipe->resultItems;
                      bench->storedItems = 1;
                  },
                  recipe->resultItems[0].itemId}};
    for (const auto& [what, fill, named] : cases) {
        SCOPED_TRACE(what);
        fill();
        // Selecting the other cell first makes the tap on cell 0 a new selection in the second
        // round too.
        game.TapCell(1);
        game.Run(0.5);
        game.TapCell(0);
        game.Run(0.5);
        game.TapOn("Sell");
        game.Run(0.2);
        // Comes 0.2 s after the question has opened and must not count as an answer, so no sale is
        // pending afterwards.
        game.TapOn("Confirm");  // nobody has read the question yet
        game.Run(0.3);
        EXPECT_EQ(game.window.PendingSellIx(), -1);
        const std::string name = LocalizedText::Localize(GameRegister::Get<ResourceManager>().GetItem(named)->nameKey);
        EXPECT_NE(game.TextOf("Contents").find(name), std::string::npos) << game.TextOf("Contents");
        game.Back();
        game.Run(0.5);
        EXPECT_EQ(game.window.PendingSellIx(), -1);
        EXPECT_EQ(game.TextOf("Contents"), "(not there)") << "back means no";
        EXPECT_TRUE(game.window.IsActiveAndEnabled());
    }
}

// Two hands: while the question is open, the other one goes on.
TEST(Sale, SellsWhatTheQuestionWasAbout) {
    const struct {
        const char* what;
        std::function<void(SaleGame&)> play;
        // The key of the item that should be pending after the click, or an empty text if nothing
        // may be sold.
        std::string isSold;
    } cases[] = {
        {"another thing is put down", [](SaleGame& g) { g.window.SelectSlot(1); }, "HIVE_4"},
        {"it is gone", [](SaleGame& g) { g.player.mergeGrid[0] = nullptr, g.window.SelectSlot(1); }, ""},
        {"another board comes",
         [](SaleGame& g) {
             // The event board has an item in its cell 0 as well. A late click must not sell that
             // one just because it has the same index.
             g.window.Show(EventBoard, PopupAnimationKind::DownUpBounce);
             g.Run(1);
             EXPECT_FALSE(g.window.sellDialog->Object().IsActive());
             g.window.SelectSlot(0);
         },
         ""},
    };
    for (const auto& [what, play, isSold] : cases) {
        SCOPED_TRACE(what);
        SaleGame game;
        game.player.mergeGrid[0] = SampleBoard::Make("HIVE_4");
        game.window.sellDialog->Show(*game.player.mergeGrid[0]);
        game.Run(1);
        play(game);
        // Clicks the button directly, so it also reaches a dialog that has been closed meanwhile.
        game.window.sellDialog->confirm->Click();
        const int cell = game.window.PendingSellIx();
        EXPECT_EQ(cell == -1 ? "" : game.At(cell), isSold);
    }
}

// One hand holds a thing, the other sells one to make room for it.
TEST(Sale, MakesRoomForWhatIsHeld) {
    SaleGame game;
    // The item from cell 1 stays in the hand over cell 3 while cell 0 is sold. Dropping it on cell
    // 0 has to complete the sale first, or the cell would still be taken.
    game.Lift(game.PlaceOf(1), game.PlaceOf(3));
    game.window.SelectSlot(0);
    game.window.SellItem();
    game.Move(game.PlaceOf(0));
    game.Release(game.PlaceOf(0));
    game.Run(1);
    EXPECT_EQ(game.At(0) + " " + game.At(1), "TOOLS_1 -");
    EXPECT_EQ(game.player.Stars(), game.stars + game.price);
}

// Another finger is on the button.
TEST(Sale, LeavesAloneWhatIsBeingDragged) {
    SaleGame game;
    game.Lift(game.PlaceOf(0), game.PlaceOf(3));
    game.Run(0.5);
    const Vector2 button = game.Find("Sell")->GetTransform().Position().Flat();
    // Pointer 1 is the second finger; the drag goes on with the first. The sell button must not
    // act on the item in the hand, which lands in cell 3 unsold.
    game.Press(button, 1);
    game.Release(button, 1);
    game.Release(game.PlaceOf(3));
    game.Run(1);
    EXPECT_EQ(game.At(3), "FLOWERS_5");
    EXPECT_FALSE(game.player.mergeGrid[3]->isSelling);
    EXPECT_EQ(game.player.Stars(), game.stars);
}

// The server's state may have put something else there meanwhile.
TEST(Sale, NeverTakesAnotherItem) {
    SaleGame game;
    game.Sell();
    // Replaces the item while the sale of cell 0 is pending. The tap that would complete it finds
    // a different item there, so nothing is removed and no stars are paid.
    game.player.mergeGrid[0] = SampleBoard::Make("FLOWERS_8");
    game.TapCell(1);
    game.Run(0.1);
    EXPECT_EQ(game.At(0), "FLOWERS_8");
    EXPECT_EQ(game.player.Stars(), game.stars);
}

}  // namespace
}  // namespace hearth
