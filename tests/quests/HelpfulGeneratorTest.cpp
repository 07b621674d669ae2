/*
 * Checks which cell of the merge grid FindHelpfulGenerator names, or -1 for none, as generators
 * are added, emptied and removed.
 */
#include "quests/rules/HelpfulGenerator.h"

#include <gtest/gtest.h>

#include "data/sync/TaskService.h"
#include "tests/data/SmallGame.h"

namespace hearth {
namespace {

TEST(HelpfulGenerator, IsAFullOneForWhatTheEasiestOrderLacks) {
    SmallGame game;
    GameRegister::Get<TaskService>().UpdateActiveTasks(
        {.activeTasks = {{.id = 1, .requiredItems = {10101}, .awards = {{AssetKind::STARS, 9}}},
                         {.id = 2, .requiredItems = {10003}, .awards = {{AssetKind::STARS, 2}}}}});
    EXPECT_EQ(FindHelpfulGenerator(), -1);
    game.profile.mergeGrid[1] = game.Make("sack_1");  // also gives what the other one lacks
    EXPECT_EQ(FindHelpfulGenerator(), 1);
    const Shared<GridItem> low = game.profile.mergeGrid[2] = game.Make("cupboard_3");
    const Shared<GridItem> high = game.profile.mergeGrid[3] = game.Make("cupboard_4");
    // Both cupboards are full, and the higher one wins. Once it is empty, the full lower one in
    // cell 2 is preferred.
    EXPECT_EQ(FindHelpfulGenerator(), 3);
    high->storedItems = 0;
    EXPECT_EQ(FindHelpfulGenerator(), 2);
    low->storedItems = 0;
    game.profile.mergeGrid[1] = nullptr;
    // With the sack gone and both cupboards empty, the higher one is named again, so an empty
    // generator is better than none.
    EXPECT_EQ(FindHelpfulGenerator(), 3);
    game.profile.mergeGrid[4] = game.Make("mug_3");
    EXPECT_EQ(FindHelpfulGenerator(), -1) << "nothing is missing that they give";
}

}  // namespace
}  // namespace hearth
