#include "engine/base/Clock.h"
#include "tests/events/EventGame.h"

namespace hearth {
namespace {

// Somebody who plays for half a year, and comes back when each event is over: what the last one left behind is still
// unsent then.
TEST(Calendar, GoesRoundForEver) {
    EventGame game(BookClub);
    const std::vector<int> round{BookClub, Fair, BookClub, Lanterns};
    game.OpenServerAgain([&] { LeaveEvents(game.tables, round); });
    std::vector<int> seen;
    for (int turn = 0; turn < 12; ++turn) {
        ASSERT_EQ(game.player.gameBoards.size(), 1u);
        game.boardId = game.player.gameBoards.front()->boardId;
        seen.push_back(game.boardId);
        game.Run(2);
        const bool isRace = game.boardId == BookClub;
        EXPECT_EQ(bool(TestShell::Find("RaceCell")), isRace);
        EXPECT_EQ(bool(TestShell::Find("ToggleBoard")), !isRace);
        EXPECT_EQ(game.Event()->experience, 0) << "it begins anew";
        if (!isRace) game.TapOn("ToggleBoard");
        game.Run(2);
        game.GainPoints(5);
        EXPECT_EQ(game.Event()->experience, 5);

        Clock::Get().Advance(5 * 86400);
        game.Run(3);
        EXPECT_FALSE(TestShell::Find("RaceCell"));
        EXPECT_FALSE(TestShell::Find("ToggleBoard"));
        game.LogInAgain();
        game.OpenBoard();
    }
    // One was running when the others came.
    for (std::size_t turn = 1; turn < seen.size(); ++turn) EXPECT_EQ(seen[turn], round[turn % 4]);
}

}  // namespace
}  // namespace hearth
