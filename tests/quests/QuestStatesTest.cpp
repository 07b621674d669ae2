/*
 * Checks which quests QuestManager lists as active, completable, upcoming or unlocked for a player
 * with a given level, stars and completed quests. The fixture fills the resources and the profile
 * of a small game; the test then changes the levels and the completed ids and asks again. Nothing
 * is refreshed in between, so the answers have to follow from the data as it stands.
 */
#include <gtest/gtest.h>

#include "quests/rules/QuestManager.h"
#include "tests/data/SmallGame.h"

namespace hearth {
namespace {

using Check = QuestManager::RequireCheck;

// At level 3 with 5 stars. Each quest is named by its id; 1 is completed, 9 locked, 10 isn't released.
struct Quests : SmallGame {
    Quests() {
        std::vector<QuestConfigRecord> rows;
        const auto add = [&](int id, int level, int stars) {
            rows.push_back(
                {{.id = id, .readyForProduction = id != 10, .requiredStars = stars, .requiredLevel = level}});
        };
        add(1, 1, 1), add(2, 0, 0), add(3, 3, 5), add(4, 3, 6), add(5, 8, 0), add(6, 5, 0), add(7, 6, 0), add(8, 5, 0);
        add(9, 1, 0), add(10, 1, 0), add(11, 4, 0);
        resources.RegisterLevels({{.level = 3}, {.level = 8}});
        rows[0].unlockQuests = "2,3";
        resources.RegisterQuests(rows);
        std::vector<QuestParamsStructure> unlocked;
        // Quests 1 and 10 are unlocked too, so a list that leaves them out does so because they
        // are completed or unreleased.
        for (const QuestConfigRecord& row : rows)
            if (row.id != 9) unlocked.push_back({.id = row.id, .requiredStars = row.requiredStars});
        profile.SetUnlockedQuestsParams(unlocked);
        profile.completedQuestIds = {1};
        profile.SetLevel(3);
        profile.SetStars(5);
    }
    static std::vector<int> Ids(const std::vector<Shared<QuestResource>>& quests) {
        std::vector<int> ids;
        for (const auto& quest : quests) ids.push_back(quest->id);
        return ids;
    }
    QuestManager& quests = GameRegister::Get<QuestManager>();
};

TEST(QuestStates, FollowFromTheProfile) {
    using List = std::vector<int>;
    Quests game;
    QuestManager& quests = game.quests;
    EXPECT_EQ(game.Ids(quests.ActiveQuests()), (List{2, 3, 4}));
    // Stars count here but not for being active: 3 costs exactly the 5 in hand and is in, 4 costs
    // 6 and is out.
    EXPECT_EQ(game.Ids(quests.GetCompletableQuests()), (List{2, 3}));
    // Ordered by level: 4, 5, 5 and 6. Quest 5, at level 8, would be the fifth.
    EXPECT_EQ(game.Ids(quests.UpcomingQuests()), (List{11, 6, 8, 7})) << "the four nearest";
    // The highest level is now 5, so quest 7 (level 6) and quest 5 (level 8) drop out.
    game.resources.RegisterLevels({{.level = 3}, {.level = 5}});
    EXPECT_EQ(game.Ids(quests.UpcomingQuests()), (List{11, 6, 8})) << "what no level opens never comes";
    EXPECT_EQ(game.Ids(quests.GetQuests()), (List{2, 3, 4, 5, 6, 7, 8, 11}));
    EXPECT_EQ(game.Ids(quests.GetQuests(Check::Level)), (List{2, 3, 4}));
    EXPECT_EQ(game.Ids(quests.GetQuests(Check::LevelAhead)), (List{2, 3, 4, 6, 8, 11}));
    EXPECT_EQ(game.Ids(quests.GetQuests(Check::AnyUnlock)), (List{2, 3, 4, 5, 6, 7, 8, 9, 11}));
    EXPECT_TRUE(quests.IsLatestCompleted(1));
    // Quest 1 unlocks 2 and 3; completing one of them is enough to make it no longer the latest.
    game.profile.completedQuestIds.insert(3);
    EXPECT_FALSE(quests.IsLatestCompleted(1));
    EXPECT_FALSE(quests.CanComplete(3));
}

}  // namespace
}  // namespace hearth
