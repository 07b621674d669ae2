/*
 * Checks how the board window opens, closes, changes boards, answers the back key and shares the
 * screen with its neighbours. The tests ask the window directly or tap, let time run, and then
 * compare flags, boxes and the player's data. The waits belong to the checks: showing and hiding
 * take time, and their callbacks come only when the movement has ended.
 */
#include <gtest/gtest.h>

#include "BoardShell.h"
#include "board/screen/tasks/TasksPanel.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/GameBoardParams.h"
#include "engine/sound/Music.h"
#include "engine/system/Application.h"
#include "notices/MessageBoxService.h"
#include "quests/screen/cells/MetaCell.h"
#include "ui/hud/TopMenu.h"
#include "ui/widgets/TrackingTooltip.h"

namespace hearth {
namespace {

// What is asked for while the window still moves is done afterwards, in its order.
TEST(BoardWindow, OpensAndClosesInTurns) {
    BoardShell shell("TOOLS_1");
    GameSettings::IsVisibleMeta = true;
    MergeMenu& window = shell.window;
    // Both callbacks write into one string, so a single comparison checks how often they came and
    // in what order.
    std::string told;
    window.OnShown.Add([&] { told += "shown "; });
    const auto hide = [&] { window.Hide({.onHidden = [&] { told += "hidden "; }}); };
    const auto show = [&] { window.Show(PopupAnimationKind::DownUpBounce, false); };
    EXPECT_TRUE(window.IsActive());
    // The request alone turns IsActive false, before any time has run. The callback comes later.
    hide();
    EXPECT_FALSE(window.IsActive());
    hide();
    show();
    // A tenth of a second is too short for the first hiding to end, so nothing may have been told
    // yet.
    shell.Run(0.1);
    EXPECT_EQ(told, "");
    // The second hide had nothing left to close, yet its callback must come as well: two hides and
    // a show make "hidden hidden shown".
    shell.Run(1);
    EXPECT_EQ(told, "hidden hidden shown ") << "nobody waits in vain";
    EXPECT_TRUE(window.IsActive());

    told.clear();
    show();
    hide();
    shell.Run(1.5);
    EXPECT_EQ(told, "shown hidden ");
    EXPECT_FALSE(window.IsActiveAndEnabled());
    shell.Run(1);
    EXPECT_FALSE(window.IsActive());
}

TEST(BoardWindow, StaysClosedUntilThePlayerIsKnown) {
    BoardShell shell("");
    shell.window.InstantHide();
    // With the sequence at zero the player does not count as known, and the request to show is
    // dropped. The same request opens the window once the number is 1.
    shell.player.gridItemUidSeq = 0;
    shell.window.ShowMainBoard();
    shell.Run(1);
    EXPECT_FALSE(shell.window.IsActiveAndEnabled());
    shell.player.gridItemUidSeq = 1;
    shell.window.ShowMainBoard();
    shell.Run(1);
    EXPECT_TRUE(shell.window.IsActive());
}

// Without a home there is nowhere else to go: from an event to the main board, and from there only out of the game.
TEST(BoardWindow, TheBackKeyLeadsToTheMainBoardAndOut) {
    BoardShell shell("TOOLS_1");
    const auto event = MakeShared<GameBoardParams>();
    event->boardId = 7;
    // The event's grid is full of nulls, while the main board has a thing in cell 0. That one slot
    // is enough to tell which board is on display.
    event->mergeGrid.assign(PlayerProfile::gridSize, nullptr);
    shell.player.gameBoards = {event};
    shell.window.Show(7, PopupAnimationKind::DownUpBounce);
    shell.Run(1);
    EXPECT_TRUE(shell.window.SlotCells[0]->IsEmpty());
    EXPECT_FALSE(shell.window.InventoryPanel->Object().IsActive());
    EXPECT_EQ(Music::Get().Controller("MainThemeController").Piece(), "ValentineDay");
    shell.Back();
    shell.Run(1.5);
    // The uid is compared and not the kind, so it must be the main board's own item that is back
    // in the slot.
    EXPECT_EQ(shell.window.SlotCells[0]->Uid(), shell.player.mergeGrid[0]->uid);
    EXPECT_TRUE(shell.window.InventoryPanel->Object().IsActive());
    EXPECT_EQ(Music::Get().Controller("MainThemeController").Piece(), "Gameplay_music");
    // One press on the main board leaves it open, and after a second it is as if nothing had been
    // pressed. Only two presses in a row then raise the wish to quit.
    shell.Back();
    shell.Run(1);
    EXPECT_TRUE(shell.window.IsActive());
    shell.Back();
    shell.Back();
    EXPECT_TRUE(Application::Get().IsQuitAsked());
}

// The top bar stands right above the board, and the panels below it, all of them on the screen.
TEST(BoardWindow, FitsEveryScreen) {
    // On tall ones there may be a banner below.
    const std::pair<Vector2, float> cases[] = {{{1080, 1920}, 0},   {{540, 960}, 0}, {{1080, 2400}, 0},
                                               {{1440, 1920}, 0},   {{360, 800}, 0}, {{1080, 2120}, 168.75f},
                                               {{360, 800}, 56.25f}};
    // Banner heights are in the units of the screen and grow with its width: 56.25 of 360 and
    // 168.75 of 1080 are both 0.15625.
    for (const auto& [size, banner] : cases) {
        SCOPED_TRACE(size.y);
        BoardShell shell("TOOLS_1", size);
        GameSettings::IsBannerAdsEnabled = banner > 0;
        // The shell has shown the window once before the banner setting was made, so it is shown
        // again to be laid out with it.
        shell.window.Show(PopupAnimationKind::DownUpBounce, true);
        shell.Run(1);
        // A local box moved by the world matrix gives screen units, in which the parts can be
        // compared with each other and with the size.
        const auto boxOf = [](const Component& part) {
            return part.Rect().LocalBox().Moved(part.Rect().WorldMatrix());
        };
        const Box board = shell.window.BoardLayout->LocalBox().Moved(shell.window.BoardLayout->WorldMatrix());
        const Box top = boxOf(*shell.menu->topMenu);
        const Box panels = shell.window.BottomPanel->LocalBox().Moved(shell.window.BottomPanel->WorldMatrix());
        // Heights grow upwards, so the lower edge of the bar meets the upper edge of the board.
        // One unit is left for rounding here and below.
        EXPECT_NEAR(top.min.y, board.Max().y, 1);
        EXPECT_LE(top.Max().y, size.y + 1);
        EXPECT_GE(board.min.x, 0);
        EXPECT_LE(panels.Max().y, board.min.y + 1);
        EXPECT_GE(panels.min.y, banner - 1);
    }
}

// The bubbles of the strip stand where the window tells about an item.
TEST(BoardWindow, WordsDoNotLieUponWords) {
    BoardShell shell("TOOLS_1");
    const auto isPrompted = [&] { return shell.window.Prompt->IsActive(); };
    EXPECT_TRUE(isPrompted());
    // All the bubbles are opened together and closed one by one: the prompt may return only with
    // the last of them.
    for (const Ref<BaseTooltip>& call : shell.window.Calls) call->Show();
    shell.Run(1);
    EXPECT_FALSE(isPrompted());
    shell.window.Calls[0]->OnHideClick();
    shell.Run(1);
    EXPECT_FALSE(isPrompted()) << "the other one is still there";
    shell.window.Calls[1]->OnHideClick();
    shell.Run(1);
    EXPECT_TRUE(isPrompted());

    BaseTooltip& repairCall = *shell.window.Object().GetBelow<MetaCell>(true)->tooltip;
    repairCall.Show();
    shell.Run(1);
    // Choosing an item makes the window tell about it, so the call for a repair has to give way by
    // itself.
    shell.TapCell(0);
    shell.Run(1);
    EXPECT_FALSE(repairCall.IsActiveAndEnabled());
}

TEST(BoardWindow, ComesLastForTheBackKeyWheneverItOpened) {
    BoardShell game("TOOLS_1");
    game.window.Hide({.staysOnBoard = true});
    game.Run(1);
    MessageBoxService& box = GameRegister::Get<MessageBoxService>();
    box.ShowMessage("News", "");
    game.Run(0.5);
    game.window.Show(PopupAnimationKind::DownUpBounce, true);
    game.Run(1);
    // The box opened first and the window after it, yet the key must close the box and leave the
    // window. The order of opening does not decide here.
    game.Back();
    game.Run(1);
    EXPECT_FALSE(box.IsShown());
    EXPECT_TRUE(game.window.IsActiveAndEnabled());
}

}  // namespace
}  // namespace hearth
