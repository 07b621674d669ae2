/*
 * Checks who is in the house at each point of a small story and where they stood last. Ranges of
 * quests are turned into steps from one quest to the next, and a character is present while the
 * story is on one of its steps. Story sets up the quests and plays the server's part: the profile
 * is changed first, then the services are told. Where somebody stood is kept only once the quests
 * have been invalidated, and it is dropped when progress is reverted.
 */
#include <gtest/gtest.h>

#include "data/sync/ConfigService.h"
#include "data/sync/ProgressSyncService.h"
#include "protocol/message/ConfigsPush.h"
#include "quests/rules/QuestManager.h"
#include "quests/rules/QuestWorldStateService.h"
#include "tests/data/SmallGame.h"
#include "tests/engine/system/TestFolder.h"

namespace hearth {
namespace {

// 1 unlocks 2 and 3, both unlock 4, that one 5.
struct Story : TestFolder, SmallGame {
    Story() {
        // 77 is no quest of this story, so the links also include one that leads nowhere.
        resources.RegisterQuests({Row(1, "2, 3"), Row(2, "4"), Row(3, "4"), Row(4, "5, 77"), Row(5, "")});
        profile.SetLevel(1);
        Unlock({1});
        quests.Init(true);
        people.Init();
    }
    static QuestConfigRecord Row(int id, std::string unlocks) {
        return {{.id = id, .readyForProduction = true, .requiredLevel = id}, std::move(unlocks)};
    }
    // Takes the whole list of open quests, not just the new ones: after 1 and 3 are done it is 2
    // and 4.
    void Unlock(const std::vector<int>& ids) {
        std::vector<QuestParamsStructure> params;
        for (const int id : ids) params.push_back({.id = id});
        profile.SetUnlockedQuestsParams(params);
    }
    void Complete(int id, const std::vector<int>& unlocked) {
        profile.completedQuestIds.insert(id);
        Unlock(unlocked);
        // Told last, so that the service finds the quest completed and the next ones open.
        people.OnQuestCompleted(*resources.GetQuest(id));
    }
    // The rows are registered before the push is announced, so its listeners already find the new
    // ranges.
    void SetRanges(const std::vector<CharacterRangeRecord>& rows) {
        resources.RegisterWalkingRanges(rows);
        ConfigsPush push;
        push.rangeOfQuests = rows;
        GameRegister::Get<ConfigService>().ConfigsReceived.Raise(push);
    }
    std::set<CharacterId> Present() const { return people.GetPresentCharacters(); }

    QuestManager& quests = GameRegister::Get<QuestManager>();
    QuestWorldStateService& people = GameRegister::Get<QuestWorldStateService>();
};

TEST(PeopleOfTheStory, RangesAreWaysThroughTheQuests) {
    Story story;
    const std::pair<std::vector<int>, std::vector<QuestEdge>> cases[] = {
        {{1, 2}, {{1, 2}}},
        {{1, 4}, {{1, 3}, {3, 4}}},  // of two ways as long, the last one
        {{1, 3, 5}, {{1, 3}, {3, 4}, {4, 5}}},
        {{5, 5}, {{5, 5}}},
        {{5}, {{5, 5}}},
        {{2, 3}, {}},   // no way leads there
        {{1, 99}, {}},  // unknown
        {{}, {}},
    };
    // In 1, 3, 5 each pair is joined by its own way: 1 to 3 directly, then 3 to 5 through 4. A
    // single quest gives a step from itself to itself.
    for (const auto& [range, steps] : cases)
        EXPECT_EQ(FindQuestPaths(range, story.resources.Quests()), steps) << testing::PrintToString(range);
}

TEST(PeopleOfTheStory, ComeAndGoWithIt) {
    using enum CharacterId;
    Story story;
    int respawns = 0;
    story.people.RespawnRequested.Add([&] { ++respawns; });
    const std::vector<CharacterRangeRecord> rows = {
        {"Rose", "1"}, {"Grandpa", "1, 2"}, {"Emmy", "1,3,4", "1,3,4"}, {"Corgi", "4, 5"}};
    story.SetRanges(rows);
    // The same rows a second time change nothing, so nobody has to be placed again.
    story.SetRanges(rows);
    EXPECT_EQ(respawns, 1);

    EXPECT_EQ(story.Present(), (std::set{Rose}));
    EXPECT_EQ(story.people.GetDeniedWalkingQuest(Emmy), -1);
    story.Complete(1, {2, 3});
    // Rose belonged to quest 1 alone and leaves. Grandpa is on the step from 1 to 2 and Emmy on
    // the one from 1 to 3.
    EXPECT_EQ(story.Present(), (std::set{Grandpa, Emmy}));
    EXPECT_EQ(story.people.GetDeniedWalkingQuest(Emmy), 1);
    story.Complete(3, {2, 4});
    EXPECT_EQ(story.Present(), (std::set{Grandpa, Emmy}));
    // Emmy has moved on to the step from 3 to 4. The quest where she may not walk is the one her
    // step starts from, and -1 means there is none.
    EXPECT_EQ(story.people.GetDeniedWalkingQuest(Emmy), 3);
    story.Complete(4, {2, 5});
    EXPECT_EQ(story.Present(), (std::set{Grandpa, Corgi}));
    EXPECT_EQ(story.people.GetDeniedWalkingQuest(Emmy), -1);
    story.Complete(2, {5});
    story.Complete(5, {});
    // No step is under way any more, but the character of the last one stays.
    EXPECT_EQ(story.Present(), (std::set{Corgi})) << "when all is done, the house isn't empty";
}

TEST(PeopleOfTheStory, StandWhereTheyStood) {
    using enum CharacterId;
    Story story;
    story.Complete(1, {2, 3});
    story.people.SaveSpawnState(Emmy, 2, Vector3{1, 2, 3}, {});
    EXPECT_EQ(story.people.GetSpawnState(Emmy).questId, -1) << "the server has not told yet how far the story is";

    story.quests.InvalidateAll(true, false);
    story.people.SaveSpawnState(Emmy, 2, Vector3{1, 2, 3}, {});
    // Only a direction is saved for Rose, without a quest. Her state then carries quest 1, the
    // only one completed so far.
    story.people.SaveLookDirection(Rose, {}, Vector3{0, 1, 0});
    const auto emmy = story.people.GetSpawnState(Emmy);
    EXPECT_EQ(emmy.questId, 2);
    EXPECT_EQ(emmy.lookAt, (Vector3{1, 2, 3}));
    EXPECT_FALSE(emmy.lookToward);
    EXPECT_EQ(emmy.lastCompletedQuest, 1);
    EXPECT_EQ(story.people.GetSpawnState(Rose).questId, 1);

    // The story went back.
    story.profile.completedQuestIds.clear();
    story.Unlock({1});
    GameRegister::Get<ProgressSyncService>().ProgressReverted.Raise();
    // The story is back where Emmy's place was saved. It must still be forgotten, so the revert
    // has deleted it and not merely hidden it.
    story.Complete(1, {2, 3});
    EXPECT_EQ(story.people.GetSpawnState(Emmy).questId, -1);
}

}  // namespace
}  // namespace hearth
