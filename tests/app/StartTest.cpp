#include <gtest/gtest.h>

#include "WholeGame.h"
#include "data/model/PlayerProfile.h"
#include "tests/engine/system/TestFolder.h"

namespace hearth {
namespace {

TEST(Start, BringsTheServicesToLifeInTheirOrderAndOpensTheBoard) {
    const TestFolder folder;
    WholeGame game;
    ASSERT_TRUE(game.WaitUntilPlaying());
    std::vector<std::string_view> expected;
    for (const ApplicationManager::Step& step : ApplicationManager::Steps())
        if (step.run) expected.push_back(step.name);
    EXPECT_EQ(game.application->StepsDone(), expected);
    EXPECT_TRUE(MergeMenu::Get().IsActiveAndEnabled());
    EXPECT_GT(GameRegister::Get<PlayerProfile>().Id(), 0);
}

}  // namespace
}  // namespace hearth
