/*
 * Plays the handing in of orders on a board with a simulated server. One TOOLS_2 lies on the board
 * and one in the inventory, just enough for the order that asks for two. The tests begin a hand-in
 * by a tap or by CompleteClick, let time pass with Run, and look at what was taken, what was
 * awarded and whether the player can go on. ExpectFree is that last check, and it adds stars,
 * credits and energy itself, so it has to come after the checks of amounts.
 */
#include <gtest/gtest.h>

#include "economy/rules/EnergyService.h"
#include "engine/ui/Button.h"
#include "engine/ui/LineLayoutGroup.h"
#include "engine/ui/Pointers.h"
#include "tests/board/OnlineGame.h"
#include "ui/hud/TopMenu.h"

namespace hearth {
namespace {

constexpr int TwoOfTools2 = 3;  // the order
constexpr std::size_t Cell = 24;

struct HandIn : OnlineGame {
    // The pair is split between board and inventory, so a finished order has to empty both places.
    // Both items are in the player's data before the board opens.
    HandIn() {
        onBoard = Put(player.mergeGrid, Cell, "TOOLS_2");
        stored = Put(player.inventory, 0, "TOOLS_2");
        OpenBoard();
    }
    // This turns true as soon as the order leaves the active ones, which is before its awards have
    // landed.
    bool IsDone() const { return !tasks.IsTaskActive(TwoOfTools2); }

    // Whatever happened: the player can go on, and sees what there is.
    void ExpectFree() {
        EXPECT_FALSE(strip.IsTaskCompletion || strip.IsTasksUpdate || strip.IsRewardSlotStopUpdate);
        EXPECT_FALSE(strip.screener->IsSelfActive() || GameRegister::Get<LoadingOverlay>().IsShown());
        EXPECT_FALSE(GameRegister::Get<EnergyRegenService>().Paused);
        // The reward slot's cell comes from the same pool and is taken off the count when there is
        // one. What is left must be one item cell per slot: more would mean that a flight left one
        // behind, fewer that a slot lost its own.
        EXPECT_EQ(window.ItemCellsPool->ActiveObjects().size() - (window.RewardSlot->ItemCell() ? 1 : 0),
                  window.SlotCells.size());
        for (const Ref<SlotCell>& slot : window.SlotCells) {
            EXPECT_FALSE(slot->ItemCell()->StopUpdate) << slot->Ix();
            // An empty slot keeps its item cell, only switched off, so both an item hidden on a
            // full slot and a picture left on an empty one fail here.
            EXPECT_EQ(slot->ItemCell()->Object().IsSelfActive(), !slot->IsEmpty()) << slot->Ix();
        }
        ASSERT_EQ(strip.taskCells.size(), 3u);
        for (const QuestTaskStructure& task : tasks.ActiveTasks()) EXPECT_TRUE(CardOf(task.id)) << task.id;
        // The amounts are raised first, so the texts can match only if the menu still takes
        // updates, not because an old text happens to be right.
        player.AddStars(5), player.AddCredits(5), player.AddEnergy(5);
        menu->UpdateAllParameters(true, true, true);
        EXPECT_EQ(menu->topMenu->stars->GetText(), std::to_string(player.Stars()));
        EXPECT_EQ(menu->topMenu->credits->GetText(), std::to_string(player.Credits()));
        EXPECT_EQ(menu->topMenu->currentEnergyText->GetText(), std::to_string(player.Energy()));
    }

    Shared<GridItem> onBoard, stored;
};

TEST(HandIn, AnOrderTakesTheTapWhileItSlidesToItsPlace) {
    for (const double after : {0.2, 0.35, 0.5}) {
        HandIn game;
        constexpr int Tools3 = 2;
        // This makes a second order ready, and its card slides to a new place when the strip is
        // rebuilt slowly.
        game.Put(game.player.mergeGrid, Cell + 1, "TOOLS_3");
        game.strip.RebuildSlow();
        game.Run(after);
        ASSERT_TRUE(game.strip.IsTasksUpdate) << after;
        // The finger goes down where the button is at this moment and lifts at the same point 0.15
        // s later, though the card may have slid on by then.
        const Vector2 finger = game.CardOf(Tools3)->completeBtn->GetTransform().Position().Flat();
        game.Press(finger);
        game.Run(0.15);
        game.Release(finger);
        game.Run(6);
        EXPECT_FALSE(game.tasks.IsTaskActive(Tools3)) << after;
        game.ExpectFree();
    }
}

TEST(HandIn, ItemsFlyIntoTheCardAndItsAwardsToThePlayer) {
    HandIn game;
    const int stars = game.player.Stars();
    game.window.SelectSlot(Cell);
    game.CardOf(TwoOfTools2)->CompleteClick();
    EXPECT_FALSE(game.window.SelectedSlot()) << "it is given away";
    // Long enough for the order to be done, too short for its stars to reach the counter.
    game.Run(0.4);
    ASSERT_TRUE(game.IsDone());
    EXPECT_TRUE(game.strip.IsTaskCompletion);
    EXPECT_EQ(game.menu->topMenu->stars->GetText(), std::to_string(stars)) << "they have not landed yet";
    game.Run(5);
    EXPECT_FALSE(game.player.mergeGrid[Cell] || game.player.inventory[0]);
    EXPECT_TRUE(game.window.InventoryPanel->Cells.empty());
    EXPECT_EQ(game.menu->topMenu->stars->GetText(), std::to_string(stars + 3));
    // An item among the awards goes to the reward slot, not straight onto the board.
    EXPECT_EQ(game.window.RewardSlot->ItemCell()->Item()->ItemRes->Key(), "EXP_1");
    game.ExpectFree();
}

TEST(HandIn, ATapThatWasMeantForSomethingElseGivesNothingAway) {
    HandIn game;
    const RectTransform& card = *game.CardOf(TwoOfTools2)->body;
    // A point near the card's corner, away from the button. The same tap is ignored while the
    // board is new and counts half a second later, so the card takes taps outside its button too.
    const Vector2 besideItsButton = card.ToWorld(card.LocalBox().min + Vector2(20, 20));
    Pointers::Get().ForgiveHaste(game.window.Object());  // as if the board came only now
    game.Tap(besideItsButton);
    EXPECT_FALSE(game.strip.IsTaskCompletion);
    game.Run(0.5);
    game.Tap(besideItsButton);
    EXPECT_TRUE(game.strip.IsTaskCompletion);
}

// Two orders are ready. The player taps both, and needn't wait for the first to be over.
TEST(HandIn, ATapOnTheNextOrderIsRemembered) {
    HandIn game;
    game.Put(game.player.mergeGrid, Cell + 1, "TOOLS_3");
    game.strip.Rebuild();
    constexpr int Tools3 = 2;
    const auto tapCard = [&](int task) { game.Tap(game.CardOf(task)->body->Position().Flat()); };
    tapCard(TwoOfTools2);
    tapCard(TwoOfTools2);  // once too often
    game.Run(1);
    ASSERT_TRUE(game.IsDone());
    // The doubled tap must not pass on to the other order that is ready.
    EXPECT_TRUE(game.tasks.IsTaskActive(Tools3));
    tapCard(Tools3);
    // This tap comes after the one on the card and doesn't cancel it: the chosen order is still
    // handed in.
    game.Tap(game.window.SlotPosition(30).Flat());  // an item
    EXPECT_TRUE(game.window.SelectedItem());
    game.Run(8);
    EXPECT_FALSE(game.tasks.IsTaskActive(Tools3));
    game.ExpectFree();
}

// An order that wanted what is sold slides away from those that are ready.
TEST(HandIn, RightAfterASaleTheStripStaysClosedToTheEnd) {
    HandIn game;
    game.Put(game.player.mergeGrid, Cell + 1, "TOOLS_3");
    game.strip.Rebuild();
    game.Run(1);
    game.window.SelectSlot(Cell + 1);
    game.window.SellItem();
    // The hand-in begins right after the sale, so two movements overlap. The end of the first must
    // neither lift the screener nor switch the layout group on while the second is going.
    game.CardOf(TwoOfTools2)->CompleteClick();
    // Looked at in small steps, because a strip that opens for a moment in between would not show
    // at the end.
    for (double time = 0; time < 2; time += 0.05) {
        EXPECT_TRUE(game.strip.screener->IsSelfActive()) << time;
        EXPECT_FALSE(game.strip.layoutGroup->IsEnabled()) << time;
        game.Run(0.05);
    }
    game.Run(5);
    game.ExpectFree();
}

// Each case gets a game of its own and 6 s to settle. The order is then either done, with the
// board's item gone, or still open with the item in its place, and the player must be free in
// both.
TEST(HandIn, NeverLocksThePlayerIn) {
    struct Case {
        const char* what;
        std::function<void(HandIn&)> play;
        bool isDone;
    };
    const auto press = [](HandIn& game) { game.CardOf(TwoOfTools2)->CompleteClick(); };
    // Makes a play that hands in, waits and then closes and reopens the board; the seconds choose
    // which part of the animation is cut short. The inner function holds copies of press and
    // seconds, as it outlives this call.
    const auto closeAfter = [press](double seconds) {
        return [press, seconds](HandIn& game) {
            press(game);
            game.Run(seconds);
            game.window.InstantHide();
            game.Run(0.3);
            game.OpenBoard();
        };
    };
    const Case cases[] = {
        {"the server can't be reached",
         [&](HandIn& game) {
             game.Run(1);
             game.server->Plan({.kind = Fault::Kind::Fail, .exchange = 2});
             press(game);
         },
         false},
        {"the server knows no such order",
         [&](HandIn& game) {
             QuestTasksStructure others{.activeTasks = game.tasks.ActiveTasks()};
             // The card is there to be clicked under a number that the server refuses. The case
             // expects the original order to be active again in the end, so the changed list must
             // not stay.
             others.activeTasks[2].id = 77;
             game.tasks.UpdateActiveTasks(others);
             game.Run(3);
             game.CardOf(77)->CompleteClick();
         },
         false},
        {"there is only one of two",
         [&](HandIn& game) {
             game.player.inventory[0] = nullptr;
             press(game);
         },
         false},
        {"the card shows less than it asks for",
         [&](HandIn& game) {
             // One cell for two items: the order is done all the same, so a missing cell must not
             // stop the hand-in.
             game.CardOf(TwoOfTools2)->itemCells.resize(1);
             press(game);
         },
         true},
        {"something fails while items fly",
         [&](HandIn& game) {
             press(game);
             while (!game.IsDone()) game.Run(0.02);
             game.Run(0.15);  // both are on their way
             // Whatever reaches for the panel in the next 3 s finds nothing there. The order is
             // done by then, so the failure can only hit what is shown. The panel is put back
             // before the strip is rebuilt.
             const Ref<InventoryPanel> strip = std::exchange(game.window.InventoryPanel, nullptr);
             game.Run(3);
             game.window.InventoryPanel = strip;
             game.strip.Rebuild();
         },
         true},
        {"closed at once", closeAfter(0), true},
        {"closed while items fly", closeAfter(0.6), true},
        {"closed while the card shrinks", closeAfter(1.4), true},
        {"closed while stars fly", closeAfter(2), true},
        {"closed while the strip is rebuilt", closeAfter(2.8), true},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        HandIn game;
        c.play(game);
        game.Run(6);
        EXPECT_EQ(game.IsDone(), c.isDone);
        // The item goes exactly when the order is done: a refused order costs nothing, and a
        // finished one doesn't leave it behind.
        EXPECT_EQ(bool(game.player.mergeGrid[Cell]), !c.isDone);
        game.ExpectFree();
    }
}

}  // namespace
}  // namespace hearth
