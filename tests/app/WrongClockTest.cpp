#include <gtest/gtest.h>

#include "BoardPlayer.h"
#include "Finger.h"
#include "WayBack.h"
#include "data/model/GameBoardParams.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"
#include "protocol/record/ProfileRecords.h"
#include "tests/engine/system/TestFolder.h"
#include "tests/server/TestTables.h"

namespace hearth {
namespace {

constexpr double Hour = 3600, Day = 24 * Hour, Year = 365 * Day;

// In seconds, for anything that the player has or is offered.
int LongestWait() {
    const int now = static_cast<int>(GameRegister::Get<ServerClock>().Now());
    const PlayerProfile& player = GameRegister::Get<PlayerProfile>();
    int last = now;
    const auto await = [&](int when) { last = std::max(last, when); };
    await(static_cast<int>(player.EnergyUpdateTime()));
    for (const GridCells* cells : {&player.mergeGrid, &player.inventory, &player.inbox})
        for (const Shared<GridItem>& item : *cells)
            if (item) await(item->onRechargeTill);
    for (const auto& section : player.catalogSections) await(section->expiryTime);
    for (const auto& board : player.gameBoards) await(board->finish);
    if (player.giftMarathon) await(player.giftMarathon->expiryTime);
    return last - now;
}

// Whoever sets the machine's date a year ahead, plays, and sets it right again waits no longer than others do. What was
// used up in that year is there again on the next day.
TEST(WrongClock, CostsNothingOnceItIsRight) {
    const TestFolder folder;
    const std::filesystem::path tables = CopyTables(folder.path / "tables");
    ChangeTable(tables, "rules/newPlayer.json", R"("level": 1)", R"("level": 8)");
    ReplaceFile(tables / "configs/fortuneWheelsConfig.json", R"([{"type": "main", "sector": 3, "reward": "STARS:5"}])");
    // What the first board can make: those of this level ask for more, and then there is nothing to do.
    ReplaceFile(tables / "rules/orders.json", R"({"atOnce": 2, "later": [
        {"fromLevel": 1, "toLevel": 99, "complexity": 0, "items": "TOOLS_2", "awards": "STARS:1"},
        {"fromLevel": 1, "toLevel": 99, "complexity": 1, "items": "TOOLS_3", "awards": "STARS:2"}]})");
    const struct {
        double startsAt;
        bool isWheelFree;
    } runs[] = {{0, true}, {Year, true}, {3 * Hour, false}, {Day + 3 * Hour, true}, {2 * Day + 3 * Hour, true}};
    for (const auto& [startsAt, isWheelFree] : runs) {
        SCOPED_TRACE(startsAt / Day);
        WholeGame game({.tables = tables, .startsAt = startsAt});
        ASSERT_TRUE(game.WaitUntilPlaying());
        const PlayerProfile& player = GameRegister::Get<PlayerProfile>();
        const int stars = player.Stars();
        Finger finger(game, {"Row/Back", "WheelButton/Plate", "WheelPopup/Panel/Free", "WheelPopup/Panel/Take"});
        for (int i = 0; i < 60 && player.Stars() == stars; ++i) finger.Go();
        if (isWheelFree) EXPECT_EQ(player.Stars(), stars + 5);

        ASSERT_TRUE(ReturnToBoard(game));
        BoardPlayer next(game);
        for (int i = 0; i < 60; ++i) next.Play();
        EXPECT_GT(next.Done().merges, 0) << next.Diary();
        ASSERT_TRUE(game.WaitUntilServerKnowsAll());
        EXPECT_LT(LongestWait(), 5 * Day);

        // The same while the game runs.
        const DateTime now = Clock::Get().Now();
        Clock::Get().SetNow(now + std::chrono::hours(24 * 365));
        for (int i = 0; i < 30; ++i) next.Play();
        ASSERT_TRUE(game.WaitUntilServerKnowsAll());
        Clock::Get().SetNow(now + std::chrono::minutes(10));
        for (int i = 0; i < 30; ++i) next.Play();
        ASSERT_TRUE(game.WaitUntilServerKnowsAll());
        EXPECT_LT(LongestWait(), 5 * Day);
    }
}

}  // namespace
}  // namespace hearth
