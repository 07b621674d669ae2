/*
 * Checks the model of the family collections without a server: rows of a configuration build its
 * groups, and states, pushes and answers then say which awards wait. One family may stand in
 * several groups, so most checks compare a short text with the count of each group and the total.
 */
#include <gtest/gtest.h>

#include "engine/record/Json.h"
#include "events/rules/FamilyCollectionsModel.h"
#include "protocol/message/ProgressMessages.h"
#include "protocol/record/AccountRecords.h"
#include "tests/data/SmallGame.h"

namespace hearth {
namespace {

using Ids = std::vector<int>;

// Mugs are collected in two groups; the first row for a family counts.
struct FamilyCollectionsTest : testing::Test, SmallGame {
    // Mug stands in groups 1 and 3. Its first row is the one in group 1, so its awards are counted
    // there.
    FamilyCollectionsTest() {
        model.Build(Rows);
        profile.SetLevel(1);
    }
    static FamilyAwardStateStructure Mugs(CollectionStatus status, Ids waiting, Ids taken) {
        return {"mug", status, std::move(waiting), std::move(taken)};
    }
    // Writes the groups in the model's own order, so a comparison checks that order as well.
    std::string Counts() const {
        std::string text;
        for (const int group : model.GetGroupIds())
            text += std::to_string(group) + ":" + std::to_string(model.CountGroupAwards(group)) + " ";
        return text + "all:" + std::to_string(model.CountAllAwards());
    }

    const std::vector<FamilyCollectionConfigRecord> Rows = {
        {.family = "flower", .unlockLevel = 5, .group = 3, .award = "CREDITS:1"},
        {.family = "mug", .unlockLevel = 2, .group = 1, .award = "CREDITS:1"},
        {.family = "mug", .unlockLevel = 1, .group = 3, .award = "CREDITS:9"},
        {.family = "mug", .unlockLevel = 9, .group = 1, .award = "CREDITS:9"},
        {.family = "nothing", .unlockLevel = 9, .group = 2},
    };
    FamilyCollectionsModel model;
};

TEST_F(FamilyCollectionsTest, WhatIsSaidAboutAnItemIsSeenWhereverItStands) {
    EXPECT_EQ(model.GetGroupIds(), (Ids{3, 1, 2}));
    EXPECT_EQ(model.GetGroupFamilies(1).size(), 1u);
    // Group 1 names the mug twice but lists it once, with the award of the earlier row, 1 and not
    // 9.
    EXPECT_EQ(model.GetGroupFamilies(1)[0]->award, "CREDITS:1");
    EXPECT_EQ(model.GetFirstItemId("nothing"), -1);

    FamilyAwardPush push;
    push.itemId = Kind("mug_2")->id;
    // One award for the item and one for the whole family make the 2 that is counted below.
    push.itemAward = push.collectionAward = true;
    model.ApplyItemUpdate(push);
    EXPECT_TRUE(model.HasItemAward(push.itemId) && model.IsItemDiscovered(push.itemId));
    EXPECT_TRUE(model.HasCollectionAward("mug"));
    EXPECT_TRUE(model.GetGroupFamilies(1)[0]->HasAward && model.GetGroupFamilies(1)[0]->Items[1]->HasAward);
    // Shown there too, but not counted twice.
    EXPECT_EQ(Counts(), "3:0 1:2 2:0 all:2");

    // The count is 2 again, but made differently: items 1 and 3 wait, and the family's award is
    // already taken. Item 2 has been taken, which leaves it discovered.
    model.ApplyStates({Mugs(CollectionStatus::AWARDED, {1, 3}, {2})});
    EXPECT_EQ(Counts(), "3:0 1:2 2:0 all:2");
    EXPECT_TRUE(!model.HasItemAward(push.itemId) && model.IsItemDiscovered(push.itemId));
}

// A configuration may come at any time.
TEST_F(FamilyCollectionsTest, AwardsOutliveANewConfigurationButNotThePlayer) {
    model.ApplyStates({Mugs(CollectionStatus::UNLOCKED, {1}, {2})});
    // Only the mug's row in group 1 is left. The states were applied before, and still give 2, one
    // item and the family.
    model.Build({Rows[1]});
    EXPECT_EQ(Counts(), "1:2 all:2");
    EXPECT_TRUE(model.IsItemDiscovered(Kind("mug_2")->id));
    // Forgetting drops the states and keeps the groups, so group 1 is still listed, with zero.
    model.Forget();
    EXPECT_EQ(Counts(), "1:0 all:0");
    EXPECT_FALSE(model.IsItemDiscovered(Kind("mug_2")->id));
}

TEST_F(FamilyCollectionsTest, AnAnswerWithoutStatesEndsTheAwardsOfItemsOnly) {
    FamilyAwardRequest request;
    request.itemId = Kind("mug_1")->id;
    request.collection = true;
    // A missing field, null and an empty list have to mean the same. The states are set anew for
    // each, as the answer before has changed them.
    for (const char* answer : {"{}", R"({"availableAwards": null})", R"({"availableAwards": []})"}) {
        model.ApplyStates({Mugs(CollectionStatus::UNLOCKED, {1}, {2})});
        model.ApplyStates(FromJson<FamilyAwardResponse>(answer).availableAwards, &request);
        EXPECT_EQ(Counts(), "3:0 1:1 2:0 all:1") << answer;
        EXPECT_TRUE(model.HasCollectionAward("mug") && model.IsItemDiscovered(Kind("mug_2")->id)) << answer;
    }
    // Now the answer has a state, if only for another family, so the family's award that was asked
    // for ends too.
    model.ApplyStates({{.family = "flower"}}, &request);
    EXPECT_EQ(model.CountAllAwards(), 0) << "what was asked for is taken, though the answer doesn't name it";
}

TEST_F(FamilyCollectionsTest, OpensWhereAnAwardWaits) {
    const struct {
        // A group opens with its lowest row: group 3 at level 1 through the mug, though the flower
        // needs 5. A waiting award goes before the usual start, so at level 2 it moves from 1 to
        // 3.
        int level, awardedGroup, start;
        Ids open;
    } cases[] = {{0, 0, -1, {}}, {1, 0, 3, {3}}, {2, 0, 1, {3, 1}}, {2, 3, 3, {3, 1}}, {9, 0, 1, {3, 1, 2}}};
    for (const auto& [level, awardedGroup, start, open] : cases) {
        profile.SetLevel(level);
        model.ApplyStates({{.family = "flower", .levelAwards = awardedGroup ? Ids{1} : Ids()}});
        EXPECT_EQ(model.GetUnlockedGroupIds(), open) << level;
        EXPECT_EQ(model.GetStartGroupId(), start) << level;
    }
}

}  // namespace
}  // namespace hearth
