/*
 * Follows bubbles that float over the board: how they flee from a tap, are dragged, let a dropped
 * thing pass, burst, and send their item to a cell. BubbleShell puts two of them into the profile
 * and stores their places before it shows the window again, so the views start at known points.
 * The tests then touch those points, let time run, and look at the place of the view, the chosen
 * item, the pool of cells or the painted picture. The player's list and the views are tied
 * together by the item's uid.
 */
#include <gtest/gtest.h>

#include "BoardShell.h"
#include "board/screen/bubbles/BubbleFloatingCell.h"
#include "board/screen/bubbles/BubblesLayer.h"
#include "engine/system/Preferences.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Interface.h"
#include "hub/InformationPopup.h"
#include "quests/screen/cells/MetaCell.h"
#include "story/tutorial/screen/Tutorial.h"
#include "story/tutorial/screen/view/TutorialView.h"
#include "tests/engine/ui/RecordingPainter.h"
#include "ui/settings/SettingsMenu.h"
#include "ui/widgets/InvertMask.h"
#include "ui/widgets/TrackingTooltip.h"

namespace hearth {
namespace {

struct BubbleShell : BoardShell {
    // The stored places count from the middle of the width: on a screen of 1080, -240 comes out at
    // 540 - 240 = 300 and 160 at 700. The tests rely on both numbers.
    BubbleShell() : BoardShell("TOOLS_3 TOOLS_3") {
        for (const char* place : {"-240:-195", "160:-195"}) {
            const Shared<GridItem> bubble = SampleBoard::Make("TOOLS_4");
            Preferences::Get().SetText("BubbleLocalPos" + std::to_string(bubble->uid), place);
            bubble->isBubble = true;
            bubble->bubbleResId = 1;
            // A minute ahead of the server's clock, which is longer than the time that any of
            // these tests lets pass.
            bubble->onRechargeTill = static_cast<int>(GameRegister::Get<ServerClock>().Now()) + 60;
            player.bubbles.push_back(bubble);
        }
        // The base has already shown the window, when there were no bubbles yet. It is shown again
        // so that the layer makes views for them.
        window.Show(PopupAnimationKind::DownUpBounce, true);
        Run(1);
        EXPECT_NEAR((Place(0) - Vector2{300, 900}).Length(), 0, 0.1);
    }
    // The index is that of the player's list and not of the layer. When the first bubble has
    // burst, index 0 means the former second one, and an index past the end throws.
    BubbleFloatingCell& View(int i) const {
        return *window.BubblesLayer->GetBubbleCell(player.bubbles.at(static_cast<std::size_t>(i))->uid);
    }
    Vector2 Place(int i) const { return View(i).GetTransform().Position().Flat(); }
};

TEST(BubbleView, FleesFromATapAndComesToRest) {
    BubbleShell shell;
    // The finger comes down 20 to the left of the middle, at 300, so the bubble must flee to the
    // right.
    shell.Tap({280, 900});
    EXPECT_EQ(shell.window.SelectedItem(), shell.player.bubbles[0]);
    shell.Run(0.3);
    EXPECT_GT(shell.Place(0).x, 330);
    shell.Run(10);
    // The places are compared exactly and not nearly: after ten seconds the bubble must have
    // stopped and not just be creeping.
    const Vector2 rest = shell.Place(0);
    shell.Run(1);
    EXPECT_EQ(shell.Place(0), rest);

    // The finger stays down for half a second in the same spot, so its release must not push the
    // bubble as the quick tap above did.
    shell.Press(rest - Vector2{20, 0});
    shell.Run(0.5);
    shell.Release(rest - Vector2{20, 0});
    shell.Run(0.3);
    EXPECT_EQ(shell.Place(0), rest) << "a finger that rests on it is no tap";
}

// Whoever pushes it away wants what lies below.
TEST(BubbleView, LeavesWhatItCoveredToTheNextTap) {
    BubbleShell shell;
    const int cell = 31;
    shell.player.mergeGrid[cell] = SampleBoard::Make("TOOLS_3");
    // The item was put straight into the player's grid, so the picture of the cell has to be told.
    shell.window.SlotCells[cell]->ItemCell()->UpdateItemView();
    // The bubble stands 50 to the right of the cell's middle and still covers it. The first tap
    // therefore meets the bubble and drives it off to the right, and the second one finds the cell
    // free.
    shell.View(0).GetTransform().SetPosition(shell.PlaceOf(cell) + Vector2{50, 0});
    shell.TapCell(cell);
    EXPECT_EQ(shell.window.SelectedItem(), shell.player.bubbles[0]);
    shell.Run(0.3);
    shell.TapCell(cell);
    EXPECT_EQ(shell.window.SelectedItem(), shell.player.mergeGrid[cell]);
}

TEST(BubbleView, ItsNameIsNotCoveredByTheCallForARepair) {
    BubbleShell shell;
    BaseTooltip& repairCall = *shell.window.Object().GetBelow<MetaCell>(true)->tooltip;
    repairCall.Show();
    shell.Run(1);
    shell.Tap(shell.Place(0));
    shell.Run(1);
    EXPECT_EQ(shell.window.SelectedItem(), shell.player.bubbles[0]);
    EXPECT_FALSE(repairCall.IsActiveAndEnabled());
}

TEST(BubbleView, StaysWhereItIsDragged) {
    BubbleShell shell;
    // The finger goes far past the right edge, at 1080, but the bubble has to stay on the screen.
    // On its way it meets the second one, which stood at 700.
    shell.Drag({300, 900}, {2000, 900});
    shell.Run(3);
    const Vector2 place = shell.Place(0);
    EXPECT_LT(place.x, 1080);
    EXPECT_GT(shell.Place(1).x, 700) << "pushed out of the way";
    // Closing and opening must not bring back the place it had at first. The one it was dragged to
    // has to be kept.
    shell.window.InstantHide();
    shell.window.ShowMainBoard();
    shell.Run(1);
    EXPECT_NEAR((shell.Place(0) - place).Length(), 0, 1);
}

// It may float over one of two equal things.
TEST(BubbleView, DoesNotCatchWhatIsDropped) {
    BubbleShell shell;
    // Asks for the topmost graphic at the middle of the bubble and climbs from there to its owner,
    // which tells whether a touch at that point would meet the bubble.
    const auto isInTheWay = [&] {
        const Ref<Graphic> top = Interface::Get().GraphicAt(shell.Place(0));
        return top && top->Object().GetAbove<BubbleFloatingCell>();
    };
    EXPECT_TRUE(isInTheWay());
    // As long as a thing is held, the bubble lets the finger through to the cells. It must catch
    // touches again right after the release.
    shell.Lift(shell.PlaceOf(0), shell.PlaceOf(1));
    EXPECT_FALSE(isInTheWay());
    shell.Release(shell.PlaceOf(1));
    EXPECT_TRUE(isInTheWay());
}

TEST(BubbleView, BurstsAndLandsOnTheBoard) {
    BubbleShell shell;
    // The count before the burst is the measure. The flying item takes one cell more, and that one
    // must be back in the pool after the landing, when the slot shows the item.
    const std::size_t cells = shell.CellsInUse();
    shell.Tap({300, 900});
    shell.Run(0.5);
    const int credits = shell.player.Credits();
    shell.TapOn("SpeedUp");
    // The price is paid at once, while the item is still in the air.
    shell.Run(0.1);
    EXPECT_LT(shell.player.Credits(), credits);
    EXPECT_EQ(shell.CellsInUse(), cells + 1) << "on its way";
    shell.Run(3);
    EXPECT_EQ(shell.CellsInUse(), cells);
    EXPECT_EQ(shell.player.bubbles.size(), 1u);
    EXPECT_EQ(shell.window.BubblesLayer->cellsPool->ActiveObjects().size(), 1u);
    EXPECT_FALSE(shell.window.SelectedItem());
}

// It is the same item that had other buttons before.
TEST(BubbleView, WhatCameOutOfItCanBeSoldAtOnce) {
    // The item is chosen by a tap in one round and by dragging it in the other, as both ways must
    // bring up the button for selling.
    for (const bool isDragged : {false, true}) {
        BubbleShell shell;
        const int uid = shell.player.bubbles[0]->uid;
        shell.Tap({300, 900});
        shell.Run(0.5);
        shell.TapOn("SpeedUp");
        shell.Run(3);
        // The item may land in any free cell, so it is looked up by its uid. The answer is -1 when
        // it is not on the grid.
        const int cell = hearth::PlaceOf(uid, shell.player.mergeGrid);
        ASSERT_NE(cell, -1);
        isDragged ? shell.Drag(cell, 62) : shell.TapCell(cell);
        // A short wait on purpose: the right buttons have to be there almost at once.
        shell.Run(0.15);
        shell.TapOn("Sell");
        EXPECT_EQ(shell.window.SellingItemUid(), uid) << isDragged;
    }
}

// Its time may be up while the player looks at something else, which may also have opened meanwhile.
TEST(BubbleView, WhatComesOutOfItFliesAboveThePanelsAndLessonsAndBelowEveryWindow) {
    BubbleShell shell;
    // Each call takes the bubble that is now first in the list, so the two bubbles of the shell
    // are enough for the two bursts below.
    const auto burst = [&] {
        shell.board.ReleaseBubble(shell.player.bubbles.at(0)->uid, "TOOLS_1", false);
        shell.Run(0.1);
    };
    // Paints the whole screen into a list and walks it in drawing order. Once the red mark has
    // passed, any later piece that is not fully transparent and lies over its middle covers it. If
    // the mark was never painted the answer would mean nothing, so that is checked too.
    const auto isCovered = [&] {
        // On the cell, whose picture needs a real window; red as nothing else.
        SceneObject& mark = shell.Box("Mark", shell.window.Flying->Object().Child(0), {}, {90, 90});
        mark.Get<Image>()->SetColor({1, 0, 0, 1});
        RecordingPainter painter;
        Screen::Get().Paint(painter);
        bool isAbove = false, isCovered = false;
        for (const RecordingPainter::Piece& piece : painter.pieces) {
            const Color8 color = piece.corners.front().color;
            if (color.r == 255 && color.g == 0 && color.b == 0)
                isAbove = true;
            else if (isAbove && color.a > 0 && piece.Covers(mark.GetTransform().Position().Flat()))
                isCovered = true;
        }
        EXPECT_TRUE(isAbove);
        return isCovered;
    };
    Tutorial& lesson = *Windows::Find<Tutorial>();
    lesson.SetEnabled(false);  // it would teach
    lesson.Object().SetActive(true);
    lesson.tutorialView->Init(nullptr);
    lesson.tutorialView->invertMask->Object().SetActive(true);
    // The shade must be visible, or it could not cover the mark even if it were painted above it.
    lesson.tutorialView->invertMask->shadedPart->SetAlpha(0.7f);
    burst();
    EXPECT_FALSE(isCovered());
    // The first item is still flying when this window opens, so the window has to cover what was
    // there before it.
    Windows::Find<SettingsMenu>()->Show();
    shell.Run(0.1);
    EXPECT_TRUE(isCovered());
    shell.Run(1);
    shell.Back();
    shell.Run(1);
    // Now the other order: the popup is open first, and the item that starts afterwards must still
    // fly below it.
    Windows::Find<InformationPopup>("StarInfo")->Object().SetActive(true);
    burst();
    EXPECT_TRUE(isCovered());
}

}  // namespace
}  // namespace hearth
