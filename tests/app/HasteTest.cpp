/*
 * Plays whole games on tables made for plenty of small orders, and looks at the player's bag after
 * each Juggle. MakeTables writes the tables before the game is built, HasGap judges the bag, and
 * the counts in Done show at the end whether enough was moved for the verdict to mean anything.
 */
#include <gtest/gtest.h>

#include "BoardPlayer.h"
#include "tests/engine/system/TestFolder.h"
#include "tests/server/TestTables.h"

namespace hearth {
namespace {

// Orders for small things, which often lie in the bag, and which they give back.
std::filesystem::path MakeTables(const std::filesystem::path& folder) {
    std::filesystem::path tables = CopyTables(folder);
    ReplaceFile(tables / "rules/orders.json", R"({"atOnce": 3, "opening": [], "later": [
        {"fromLevel": 1, "toLevel": 99, "complexity": 0, "items": "TOOLS_2", "awards": "FLOWERS_2:2"},
        {"fromLevel": 1, "toLevel": 99, "complexity": 0, "items": "FLOWERS_2", "awards": "TOOLS_2, SPLIT_BOOSTER_1"},
        {"fromLevel": 1, "toLevel": 99, "complexity": 0, "items": "HARVEST_2", "awards": "HARVEST_2, CLONE_ITEM_BOOSTER_1"},
        {"fromLevel": 1, "toLevel": 99, "complexity": 0, "items": "TOOLS_2, FLOWERS_2", "awards": "HARVEST_2, TOOLS_2"}]})");
    ChangeTable(tables, "rules/newPlayer.json", R"("inbox": ")", R"("inbox": "TOOLS_2:3, FLOWERS_2:3, HARVEST_2:3)");
    ChangeTable(tables, "rules/newPlayer.json", R"("level": 1)", R"("level": 2)");
    return tables;
}

// The strip shows one thing beside the other, and counts so.
bool HasGap(const GridCells& bag) {
    // With the first empty cell at index k of n, there is no gap if all n - k cells from there on
    // are empty. A, null, B, null gives 2 < 3, a gap; A, B, null, null gives 2 < 2, none; a full
    // bag gives 0 < 0.
    return std::ranges::count(bag, nullptr) < bag.end() - std::ranges::find(bag, nullptr);
}

// The player's watch tells what was taken for what. HEARTHFOLD_HASTE=100 plays so many games.
TEST(Haste, MovesOnlyWhatWasTouched) {
    const char* const games = std::getenv("HEARTHFOLD_HASTE");
    for (int i = 0; i < (games ? std::atoi(games) : 2); ++i) {
        // A base seed of 40 gives the two default games 40 and 41, so that they differ.
        const std::uint64_t seed = SeedOfPlay() + static_cast<std::uint64_t>(i);
        SCOPED_TRACE(Format("HEARTHFOLD_SEED={0}", seed));
        const TestFolder folder;
        WholeGame game({.tables = MakeTables(folder.path / "tables"), .seed = seed});
        ASSERT_TRUE(game.WaitUntilPlaying());
        BoardPlayer player(game);
        bool hadGap = false;
        for (const double end = Clock::Get().Time() + 300; Clock::Get().Time() < end;) {
            player.Juggle();
            // A gap is remembered, as a later move may close it again.
            hadGap = hadGap || HasGap(GameRegister::Get<PlayerProfile>().inventory);
        }
        EXPECT_FALSE(hadGap) << "something was taken out of the bag, and the rest didn't move up";
        EXPECT_GE(player.Done().orders, 10) << player.Diary();
        EXPECT_GE(player.Done().pulledOut, 50) << player.Diary();
    }
}

}  // namespace
}  // namespace hearth
