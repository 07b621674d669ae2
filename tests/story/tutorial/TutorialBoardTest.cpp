/*
 * Sets up a board screen from a line of words, one for a cell, and checks what the tutorial makes
 * of it: which cells it points to, when a generator may be tapped, where holes, finger and help
 * box lie and when they show. The finders and the lessons aren't handed the shell, so it has to be
 * built first and to outlive their use. Where a certain stage is expected, level and orders are
 * set before Activate, and the shell then runs for a while, since the view changes with time.
 */
#include <gtest/gtest.h>

#include "data/model/GameBoardParams.h"
#include "engine/ui/Image.h"
#include "story/tutorial/rules/BoardItems.h"
#include "story/tutorial/rules/GeneratorTapRules.h"
#include "story/tutorial/screen/EventTutorialLauncher.h"
#include "story/tutorial/screen/Tutorial.h"
#include "story/tutorial/screen/TutorialBoardHelper.h"
#include "story/tutorial/screen/view/TutorialFinger.h"
#include "story/tutorial/screen/view/TutorialHelpBox.h"
#include "story/tutorial/screen/view/TutorialView.h"
#include "tests/board/screen/BoardShell.h"
#include "ui/widgets/InvertMask.h"

namespace hearth {
namespace {

// Keeps the order of the pair, on which the tables rely: the dragged cell comes first. Only the
// first half is tested for null, so a pair has to be whole or empty.
std::string CellsOf(const TutorialBoardHelper::SlotPair& slots) {
    return slots.first ? std::to_string(slots.first->Ix()) + " " + std::to_string(slots.second->Ix()) : "none";
}

TEST(TutorialBoard, FindsWhatALessonMeans) {
    for (const auto& [board, pair, booster] : {
             std::tuple{"TOOLS_1 - TOOLS_1 TOOLS_1", "0 2", "none"},
             {"#TOOLS_1 - TOOLS_1", "2 0", "none"},  // what is free is dragged
             {"#TOOLS_1 - #TOOLS_1 ?TOOLS_1", "none", "none"},
             {"TIER_UP_BOOSTER_1 PLANTER_4 TOOL_BOX_3 TOOL_BOX_4", "none", "0 3"},  // of the lesson's own, the highest
             {"PLANTER_4 TIER_UP_BOOSTER_1", "none", "1 0"},
         }) {
        const BoardShell shell(board);
        // Two cells marked with # make no pair, as neither of them can be dragged, and the one
        // with ? doesn't help them.
        EXPECT_EQ(CellsOf(TutorialBoardHelper::FindMergeSlots("TOOLS", 1)), pair) << board;
        // The families are a preference and not a limit. Beside a TOOL_BOX, PLANTER_4 in cell 1 is
        // passed over though it is as high as TOOL_BOX_4; alone with the booster it is taken,
        // which gives "1 0".
        EXPECT_EQ(CellsOf(TutorialBoardHelper::FindBoosterSlots({"TOOL_BOX"})), booster) << board;
    }
}

TEST(TutorialBoard, LooksForTheNearestItemFromTheMiddle) {
    // 63 cells in rows of 7 put cell 31 in the very middle: row 4, column 3, counted from 0. Cell
    // 30 is next to it and 24 one row above; 3 lies in the first row and 60 in the last.
    const auto nearest = [](std::initializer_list<int> cells) {
        std::vector<std::string> board(63, "-");
        for (const int cell : cells) board[static_cast<std::size_t>(cell)] = "TOOLS_1";
        std::string text;
        for (const std::string& item : board) text += item + " ";
        const BoardShell shell(text);
        const Ref<SlotCell> slot = TutorialBoardHelper::FindNearestItemSlot();
        return slot ? slot->Ix() : -1;
    };
    EXPECT_EQ(nearest({31, 32}), 31);
    EXPECT_EQ(nearest({24, 30}), 30);  // beside it, before above it
    EXPECT_EQ(nearest({13, 7}), 7);    // along the last turn
    EXPECT_EQ(nearest({13}), 13);
    EXPECT_EQ(nearest({3, 60}), -1);  // the outermost rows don't count
}

TEST(TutorialBoard, LimitsTheTapsOnAGenerator) {
    BoardShell shell("TOOL_BOX_3 PLANTER_4");
    const ItemResource &box = *shell.board.GetItem(0, true)->ItemRes, &planter = *shell.board.GetItem(1, true)->ItemRes;
    GeneratorTapRules rules;
    EXPECT_TRUE(rules.CanTap(box, false));
    rules.AddRule({"TOOL_BOX", 3});
    EXPECT_FALSE(rules.CanTap(box, false));
    EXPECT_TRUE(rules.CanTap(box, true));
    EXPECT_TRUE(rules.CanTap(planter, false));

    // This rule takes the place of the one before: the box that was refused now gets one tap.
    // CanTap itself uses the tap up, so asking twice gives true, then false, and AfterTap gives it
    // back if nothing came out.
    rules.AddRule({"TOOL_BOX", 3, "TOOLS", 1});
    EXPECT_TRUE(rules.CanTap(box, false));
    EXPECT_FALSE(rules.CanTap(box, false));
    rules.AfterTap(box, false, false);  // nothing came out
    EXPECT_TRUE(rules.CanTap(box, false));
    // The check above has used the tap up again. Without a new rule the refusal below wouldn't
    // show that a TOOLS_1 on the board is reason enough.
    rules.AddRule({"TOOL_BOX", 3, "TOOLS", 1});
    shell.player.mergeGrid[5] = SampleBoard::Make("TOOLS_1");
    EXPECT_FALSE(rules.CanTap(box, false));
    rules.ClearRules();
    EXPECT_TRUE(rules.CanTap(box, false));
}

// All that a stage shows, in shares of the screen.
std::vector<Vector2> Places(Vector2 screen) {
    BoardShell shell("TOOL_BOX_1 - - - - - TOOL_BOX_1", screen);
    shell.player.SetLevel(1);
    SampleBoard::BeginOrders({"TOOLS_2"});
    Tutorial& lessons = *Windows::Find<Tutorial>();
    lessons.Activate({});
    shell.Run(3);
    EXPECT_EQ(lessons.CurrentStage()->id, 1110);
    const TutorialView& view = *lessons.tutorialView;
    const RectTransform &hole = *view.invertMask->transparentPart, &other = *view.invertMask->otherPart;
    while (view.finger->image->Alpha() > 0.5f) shell.Run(0.05);
    // The finger has just faded, so both samples are tied to its own movement and not to the
    // clock. Otherwise two screens could catch it at different moments.
    shell.Run(0.05);
    const Vector2 start = view.finger->GetTransform().Position().Flat();
    shell.Run(0.9);
    const Vector2 way = view.finger->GetTransform().Position().Flat();
    // Both axes are divided by the width. That suits screens of the same proportions only: 1920 /
    // 1080 and 960 / 540 are both 1.78. Sizes are local, hence the world scale.
    return {hole.Position().Flat() / screen.x,
            hole.Size() * hole.WorldScale().x / screen.x,
            other.Position().Flat() / screen.x,
            other.Size() * other.WorldScale().x / screen.x,
            view.helpBox->GetTransform().Position().Flat() / screen.x,
            start / screen.x,
            way / screen.x};
}

TEST(TutorialBoard, PointsToTheSamePlacesOnEveryScreen) {
    const std::vector<Vector2> large = Places({1080, 1920}), small = Places({540, 960});
    for (std::size_t i = 0; i < large.size(); ++i) {
        EXPECT_NEAR(large[i].x, small[i].x, 0.002) << i;
        EXPECT_NEAR(large[i].y, small[i].y, 0.002) << i;
    }
    // Entries 1 and 3 are the sizes of the holes, 0 and 2 their places. One hole across the row
    // would be too wide for this.
    EXPECT_LT(large[1].x + large[3].x, 0.3) << "a hole for the first cell and one for the last of the row";
    EXPECT_GT(large[2].x - large[0].x, 0.7);
}

TEST(TutorialBoard, LetsThePlayerSeeWhatWasJustDone) {
    BoardShell shell("TOOL_BOX_1 TOOL_BOX_1 #TOOL_BOX_2");
    shell.player.SetLevel(1);
    SampleBoard::BeginOrders({"TOOLS_2"});
    Tutorial& lessons = *Windows::Find<Tutorial>();
    lessons.Activate({});
    shell.Run(2);
    const TutorialView& view = *lessons.tutorialView;
    const Ref<CanvasGroup> darkness = view.invertMask->Object().Get<CanvasGroup>();
    const auto isTaught = [&] {
        return darkness->Alpha() == 1 && view.finger->IsActiveAndEnabled() && view.helpBox->IsActiveAndEnabled();
    };
    EXPECT_TRUE(isTaught());
    shell.Drag(0, 1);
    shell.Run(0.3);
    EXPECT_EQ(lessons.CurrentStage()->id, 1120);
    EXPECT_EQ(darkness->Alpha(), 0);
    EXPECT_FALSE(view.finger->IsActiveAndEnabled() || view.helpBox->IsActiveAndEnabled());
    // The next stage is current at 0.3 after the drag, yet at 0.8 the screen is still clear. By
    // 1.5 the lesson has to be back.
    shell.Run(0.5);
    EXPECT_EQ(darkness->Alpha(), 0);
    shell.Run(0.7);
    EXPECT_TRUE(isTaught());
}

TEST(TutorialBoard, HasWordsForEveryStageInEveryLanguage) {
    const BoardShell shell("TOOLS_1");
    Tutorial& lessons = *Windows::Find<Tutorial>();
    lessons.Activate({});
    for (const std::string& language : Localization::Get().Languages())
        for (const TutorialStage& stage : lessons.Script()->Stages())
            EXPECT_TRUE(Localization::Get().Has("HF_TutorialStage_" + std::to_string(stage.id), language)) << stage.id;
}

TEST(TutorialBoard, TeachesNothingOnTheBoardsOfEvents) {
    BoardShell shell("TOOLS_1");
    const auto board = MakeShared<GameBoardParams>();
    board->boardId = 3;
    // The player really has board 3, so an unknown number can't be why no window opens.
    shell.player.gameBoards = {board};
    EventTutorialLauncher().Launch(3);
    shell.Run(0.1);
    EXPECT_FALSE(Windows::IsOpen("EventTutorial"));
}

}  // namespace
}  // namespace hearth
