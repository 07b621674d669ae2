/*
 * Checks which event is active, when merges give points for one, and how points turn into levels.
 * The fixture registers three boards with levels and sets the server's clock, the tests add boards
 * to the profile, and a tick or a refresh makes the service choose again. Its signal is counted,
 * so a test also sees when nothing should have changed.
 */
#include "events/rules/GameEventService.h"

#include <gtest/gtest.h>

#include "data/model/CurrentBoardContext.h"
#include "data/model/ServerClock.h"
#include "data/resources/EventBoardsConfig.h"
#include "tests/data/SmallGame.h"

namespace hearth {
namespace {

constexpr int Now = 1'800'000'000;

struct Events : SmallGame {
    Events() {
        GameRegister::Get<EventBoardsConfig>().Register({
            {.boardId = 1, .levels = {{1, 10, "CREDITS:1", "CREDITS:2"}, {2, 20, "CREDITS:1", "CREDITS:2"}}},
            {.boardId = 2, .levels = {{1, 2, "CREDITS:1"}, {2, 0, ""}, {3, 3, "CREDITS:1"}, {-1, 5, "CREDITS:1"}}},
            {.boardId = 3, .levels = {{1, 10, "CREDITS:1", "CREDITS:2"}}},
        });
        GameRegister::Get<ServerClock>().SetServerTime(Now);
        service.Changed.Add([this] { ++changes; });
    }
    // The profile owns the board, so the reference is good as long as the board stays in its list.
    GameBoardParams& Add(int boardId, GameBoardType type, int finish) {
        auto board = MakeShared<GameBoardParams>();
        board->boardId = boardId;
        board->type = type;
        board->finish = finish;
        profile.gameBoards.push_back(board);
        return *board;
    }
    // Zero means that none is active; no board in these tests has that number.
    int Active(GameBoardType type) const {
        const auto board = service.GetActiveEventBoard(type);
        return board ? board->boardId : 0;
    }

    GameEventService& service = GameRegister::Get<GameEventService>();
    int changes = 0;
};

TEST(GameEvents, RunOneAfterAnother) {
    Events game;
    game.Add(9, GameBoardType::Generic, Now + 100);  // nobody knows its levels
    game.Add(3, GameBoardType::Generic, Now);        // over in this very second
    game.Add(1, GameBoardType::Generic, Now + 10);
    game.Add(3, GameBoardType::Generic, Now + 20);
    game.service.Tick(0.02f);
    EXPECT_EQ(game.Active(GameBoardType::Generic), 1);
    game.service.Tick(0.5f);
    // Choosing the same board again isn't a change.
    EXPECT_EQ(game.changes, 1);
    // Board 1 ends at this very second, which already counts as over, so board 3 follows.
    GameRegister::Get<ServerClock>().SetServerTime(Now + 10);
    game.service.Tick(0.6f);
    EXPECT_EQ(game.Active(GameBoardType::Generic), 3);
    EXPECT_EQ(game.service.GetRunningEventBoard()->boardId, 9) << "its time isn't over either";
    game.profile.gameBoards.clear();
    game.service.Tick(1);
    EXPECT_EQ(game.Active(GameBoardType::Generic), 0);
    // Board 1 came, board 3 took its place, and then there was none: three changes.
    EXPECT_EQ(game.changes, 3);
}

TEST(GameEvents, MergesCountOnTheMainBoardAlone) {
    Events game;
    GameBoardParams& race = game.Add(2, GameBoardType::BoardLess, Now + 100);
    EXPECT_EQ(game.service.AddBoardLessEventPoints(), 0) << "it hasn't begun";
    // Until the service has chosen the race, points for it are refused, even though it is in the
    // profile.
    game.service.RefreshEvents();
    GameRegister::Get<CurrentBoardContext>().BoardId = 1;
    EXPECT_EQ(game.service.AddBoardLessEventPoints(), 0);
    GameRegister::Get<CurrentBoardContext>().BoardId = 0;
    EXPECT_EQ(game.service.AddBoardLessEventPoints(), 1);
    EXPECT_EQ(game.service.AddBoardLessEventPoints(), 1);
    // Level 1 needs 2 points, so the two merges that counted reach it and leave nothing over.
    EXPECT_EQ(std::pair(race.level, race.experience), std::pair(1, 0));
}

// It stays until the last award was taken.
TEST(GameEvents, ARaceIsOverWhenNothingIsLeftToTake) {
    Events game;
    GameBoardParams& race = game.Add(2, GameBoardType::BoardLess, Now + 100);
    race.level = 3;
    race.battlePassAwardStates = std::vector{BattlePassAwardStateStructure{.level = 1, .free = 1}};
    game.service.RefreshEvents();
    EXPECT_EQ(game.Active(GameBoardType::BoardLess), 2);
    // Level 1 is taken and level 2 has no award, so the search goes on to level 3.
    EXPECT_EQ(game.service.FindUnclaimedRewardLevel(race, true)->level, 3);
    race.battlePassAwardStates->push_back({.level = 3, .free = 1});
    EXPECT_FALSE(game.service.FindUnclaimedRewardLevel(race, true)) << "the row for all further levels is no award";
    // The race has 100 seconds left, but with nothing to take it is no longer active.
    game.service.RefreshEvents();
    EXPECT_EQ(game.Active(GameBoardType::BoardLess), 0);
}

TEST(GameEvents, PointsBecomeLevels) {
    // It looks idle, but building it registers the levels that the points are counted against.
    const Events game;
    struct Case {
        int board, level, points, gained;
        std::pair<int, int> result;
    };
    // On board 1, 35 points pay 10 and 20 and leave 5 at level 2, and later points just pile up
    // there. On board 2, 4 + 7 = 11 at level 3 pay the repeating 5 twice, which gives level 5 with
    // 1 left. From zero, 3 points pay 2 for level 1 and nothing for level 2, again with 1 left.
    for (const Case& c :
         {Case{1, 0, 8, 1, {0, 9}}, Case{1, 0, 8, 2, {1, 0}}, Case{1, 0, 9, 2, {1, 1}}, Case{1, 0, 0, 35, {2, 5}},
          Case{1, 2, 5, 90, {2, 95}}, Case{2, 3, 4, 7, {5, 1}}, Case{2, 0, 0, 3, {2, 1}}}) {
        GameBoardParams board;
        board.boardId = c.board;
        board.level = c.level;
        board.experience = c.points;
        EventTrack::AddPoints(board, c.gained);
        EXPECT_EQ(std::pair(board.level, board.experience), c.result) << c.level << " " << c.points << " " << c.gained;
    }
}

}  // namespace
}  // namespace hearth
