#include <gtest/gtest.h>

#include "Pupil.h"
#include "quests/rules/QuestManager.h"
#include "tests/engine/system/TestFolder.h"
#include "ui/hub/ScreenStateQuery.h"

namespace hearth {
namespace {

std::set<int> DoneStages() {
    std::set<int> done;
    for (const TutorialStage& stage : Windows::Find<Tutorial>()->Script()->Stages())
        if (stage.Completed) done.insert(stage.id);
    return done;
}

bool IsBackOnBoard() {
    return GameRegister::Get<QuestManager>().IsCompleted(1001) && ScreenStateQuery().IsBoardFree(BoardScope::Main);
}

// What comes before the gifts, which appear when they will.
std::vector<int> FirstLessons(const std::vector<int>& learnt) {
    std::vector<int> first;
    std::ranges::copy_if(learnt, std::back_inserter(first),
                         [&](int stage) { return stage < 1300 && std::ranges::count(first, stage) == 0; });
    return first;
}

TEST(Lessons, LeadFromTheFirstMergeThroughTheFirstRepairBackToTheBoard) {
    const TestFolder folder;
    WholeGame game({.teaches = true});
    ASSERT_TRUE(game.WaitUntilPlaying());
    Pupil pupil(game);
    for (int i = 0; i < 150 && !IsBackOnBoard(); ++i) pupil.FollowFinger();
    EXPECT_TRUE(IsBackOnBoard());
    EXPECT_EQ(FirstLessons(pupil.Learnt()),
              (std::vector{1110, 1120, 1130, 1140, 1150, 1160, 1170, 1180, 1210, 1220, 1230}));
}

// Nothing is taught twice, and nothing left out but the way back to the board, which then is known.
TEST(Lessons, GoOnWhereTheyWereWhenTheGameEndsAfterEach) {
    const TestFolder folder;
    std::vector<int> learnt;
    std::set<int> done;
    bool isOver = false;
    for (int start = 0; start < 15 && !isOver; ++start) {
        WholeGame game({.startsAt = start * 120.0, .teaches = true});
        ASSERT_TRUE(game.WaitUntilPlaying());
        EXPECT_EQ(DoneStages(), done);
        Pupil pupil(game);
        for (int i = 0; i < 50 && DoneStages() == done && !isOver; ++i, isOver = IsBackOnBoard()) pupil.FollowFinger();
        done = DoneStages();
        learnt.insert(learnt.end(), pupil.Learnt().begin(), pupil.Learnt().end());
    }
    EXPECT_TRUE(isOver);
    EXPECT_EQ(FirstLessons(learnt), (std::vector{1110, 1120, 1130, 1140, 1150, 1160, 1170, 1180, 1210, 1220}));
}

}  // namespace
}  // namespace hearth
