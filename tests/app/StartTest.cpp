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
    // Services make those that they need, and some listen to others: the order is part of how the game behaves.
    const std::vector<std::string_view> expected{"watchdog",
                                                 "social network",
                                                 "platform",
                                                 "install attribution",
                                                 "server client",
                                                 "error reports",
                                                 "content",
                                                 "data",
                                                 "local store",
                                                 "server change",
                                                 "messages to the player",
                                                 "curtain",
                                                 "menu",
                                                 "the home's camera",
                                                 "synchronisation",
                                                 "services of every frame",
                                                 "road to the server",
                                                 "network monitor",
                                                 "quests",
                                                 "daily quests",
                                                 "the home's quest objects",
                                                 "handshake",
                                                 "synchronisation begins",
                                                 "connection messages",
                                                 "registration day",
                                                 "recharge",
                                                 "screenplays",
                                                 "effects",
                                                 "main menu",
                                                 "log-in",
                                                 "profile",
                                                 "advertising"};
    EXPECT_EQ(game.application->StepsDone(), expected);
    EXPECT_TRUE(MergeMenu::Get().IsActiveAndEnabled());
    EXPECT_GT(GameRegister::Get<PlayerProfile>().Id(), 0);
}

}  // namespace
}  // namespace hearth
