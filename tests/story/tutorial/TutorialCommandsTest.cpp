/*
 * Runs single tutorial commands and mask holes on a live board screen, without a script around
 * them. The fixture activates the lessons on a board of three things; a test then builds a
 * command, lets IsDoneBy begin it, acts as the player would and asks whether it is completed. What
 * a test does stays on the board for its later lines, so their order counts.
 */
#include <gtest/gtest.h>

#include "board/screen/infopanel/InfoPanel.h"
#include "board/screen/level/LevelUpBox.h"
#include "story/tutorial/screen/Tutorial.h"
#include "story/tutorial/screen/commands/ItemCommands.h"
#include "story/tutorial/screen/commands/LevelCommands.h"
#include "story/tutorial/screen/commands/MaskHoles.h"
#include "story/tutorial/screen/commands/StorageCommands.h"
#include "story/tutorial/screen/commands/WaitCommands.h"
#include "story/tutorial/screen/view/TutorialView.h"
#include "tests/board/screen/BoardShell.h"
#include "tests/engine/system/ScriptedDevice.h"
#include "ui/hud/HudVisibility.h"
#include "ui/hud/TopMenu.h"
#include "ui/widgets/CommonButton.h"
#include "ui/widgets/MergeButton.h"

namespace hearth {
namespace {

// What scripts for other boards can use, on a board with a few things.
struct TutorialCommandsTest : testing::Test {
    TutorialCommandsTest() {
        ScriptedDevice::Use();  // online, whatever the machine is
        shell.player.SetLevel(1);
        shell.player.SetExp(0);
        lessons.Activate({});
        shell.Run(1);
    }
    // Lets it begin, does something, and answers whether that was it.
    template <class Do>
    bool IsDoneBy(TutorialCommand& command, Do something) {
        // A command that is completed or not ready from the start would prove nothing, so both are
        // checked before Begin. Completion is asked for after a run of 1, which sets the scale for
        // whatever depends on time.
        EXPECT_FALSE(command.IsCompleted());
        EXPECT_TRUE(command.IsReady());
        command.Begin();
        something();
        shell.Run(1);
        return command.IsCompleted();
    }

    // The order of these two matters: members are built as they are declared, and the window can
    // be found only once the shell has opened it.
    BoardShell shell{"TOOLS_1 TOOLS_3 CHEST_1"};
    Tutorial& lessons = *Windows::Find<Tutorial>();
};

TEST_F(TutorialCommandsTest, WaitForTheBag) {
    InventoryStoreCommand store(lessons);
    EXPECT_TRUE(IsDoneBy(store, [&] { shell.board.MoveToInventory(0, -1); }));
    InventoryRetrieveCommand retrieve(lessons);
    // Takes out what the store command has just seen put in, so it can't stand alone: without it
    // the bag has no entry 0.
    EXPECT_TRUE(IsDoneBy(retrieve, [&] { shell.board.MoveFromInventoryByUid(shell.player.inventory[0]->uid); }));
}

TEST_F(TutorialCommandsTest, WaitForATapOrForTime) {
    EventWaitCommand tap(lessons);
    EXPECT_TRUE(IsDoneBy(tap, [&] { shell.Tap({500, 500}); }));
    // The observer for taps has to be off again once the command is done.
    EXPECT_FALSE(lessons.tutorialView->tapObserver->IsActive());
    // IsDoneBy runs for 1: a delay of 0.9 is over by then, one of 2 isn't.
    DelayCommand shortTime(lessons, 0.9), longTime(lessons, 2);
    EXPECT_TRUE(IsDoneBy(shortTime, [] {}));
    EXPECT_FALSE(IsDoneBy(longTime, [] {}));
}

TEST_F(TutorialCommandsTest, WaitForTheNextLevel) {
    LevelUpCommand level(lessons, nullptr, true);
    EXPECT_FALSE(level.IsReady());
    shell.player.SetExp(500);
    shell.menu->UpdateAllParameters(true, true, true);
    // Opening the box isn't enough, reaching the level is. The same command is begun a second time
    // below, which works because it is still open and ready.
    EXPECT_FALSE(IsDoneBy(level, [&] { Windows::Find<LevelUpBox>()->Show(); }));
    EXPECT_TRUE(IsDoneBy(level, [&] { shell.player.SetLevel(2); }));
}

TEST_F(TutorialCommandsTest, LetThePlayerMakeRoomOnAFullBoard) {
    TapCommand tap(lessons, {"CHEST", 1}, {"TOOLS", 2}, 1, std::nullopt);
    EXPECT_TRUE(tap.IsReady());
    GridCells& grid = shell.board.Geometry().Grid();
    // The item of cell 0 is shared by all the empty cells: it matters only that no cell is free.
    for (Shared<GridItem>& cell : grid)
        if (!cell) cell = grid[0];
    EXPECT_FALSE(tap.IsReady());
}

TEST_F(TutorialCommandsTest, FindWhatIsMeant) {
    shell.board.MoveToInventory(0, -1);
    shell.window.SelectSlot(2);
    shell.Run(1);
    const auto isAround = [](const MaskHole& hole, const RectTransform& rect) {
        const Vector2 middle = HudVisibility::GetWorldRect(rect).Center();
        return std::ranges::any_of(hole.boxes, [&](const Box& box) { return box.Contains(middle); });
    };
    EXPECT_TRUE(isAround(MaskHoles::OnItemPair("TOOLS", 3, "CHEST", 1), shell.window.SlotCells[2]->Rect()));
    // There is no TOOLS_7 on the board, and half a pair gets no holes at all.
    EXPECT_TRUE(MaskHoles::OnItemPair("TOOLS", 3, "TOOLS", 7).boxes.empty());
    EXPECT_TRUE(isAround(MaskHoles::OnUnlockButton(), shell.window.InfoPanel->UnlockBtn->Rect()));
    EXPECT_TRUE(isAround(MaskHoles::OnInventoryFirstCell(), shell.window.InventoryPanel->Cells[0]->Rect()));
    EXPECT_TRUE(isAround(MaskHoles::OnLevelUp(), *shell.menu->topMenu->levelUpEffectContainer));
    // The same call now has to find another target: the button in the open box instead of the
    // effect in the menu.
    Windows::Find<LevelUpBox>()->Show();
    shell.Run(1);
    EXPECT_TRUE(isAround(MaskHoles::OnLevelUp(), Windows::Find<LevelUpBox>()->levelUpButton->Rect()));
}

}  // namespace
}  // namespace hearth
