/*
 * Board items are followed through their life: made from a configuration, dropping and recharging,
 * boosted, filled as a bench and written to a record and back. SmallGame supplies a small
 * configuration and a profile, and its Make gives an item the next uid from that profile. Kinds
 * are named by keys such as "mug_1", while drops and records carry ids such as 10001. Items hold
 * stored numbers such as a drop count or a recharge step, so several tests feed in numbers that
 * the present configuration wouldn't produce.
 */
#include "data/model/GridItem.h"

#include <gtest/gtest.h>

#include "SmallGame.h"
#include "data/model/CurrentBoardContext.h"
#include "engine/draw/Sprites.h"
#include "engine/record/Json.h"

namespace hearth {
namespace {

const BoosterItemResource& Booster(const SmallGame& game, const char* key) {
    // The cast is to a reference, so a key that is no booster throws std::bad_cast here instead of
    // giving a null pointer to the test.
    return dynamic_cast<const BoosterItemResource&>(*game.Kind(key));
}

TEST(GridItem, ANewOneIsFilledAsItsKindSays) {
    SmallGame game;
    EXPECT_EQ(game.Make("cupboard_3")->storedItems, 4);
    EXPECT_EQ(game.Make("chest_1")->storedItems, 0);
    EXPECT_FALSE(game.Make("mug_1")->isFactory);
    EXPECT_EQ(game.Make("bench_1")->containedItems.size(), 2u);
    // Four items have been made up to here, one uid for each.
    EXPECT_EQ(game.profile.gridItemUidSeq, 4);

    EXPECT_EQ(game.profile.obtainedGenerators, (std::set{11003, 11301})) << "coins and parts are no generators";
    // With this board current, a new generator must leave the profile's list alone.
    GameRegister::Get<CurrentBoardContext>().BoardId = 7;
    game.Make("cupboard_4");
    EXPECT_FALSE(game.profile.HasObtainedGenerator(11004)) << "that was on the board of an event";
}

TEST(GridItem, AChoiceBoxShowsThatItIsOpen) {
    SmallGame game;
    const auto box = game.Make("choice_1");
    EXPECT_EQ(box->IconSprite()->Name(), "choice_box_1");
    // Once the box knows its items, its icon changes to the opened one, with no separate flag
    // being set here.
    box->guaranteedItems = {{.assetKind = AssetKind::ITEM, .itemId = 10003}};
    EXPECT_EQ(box->IconSprite()->Name(), "choice_box_1_opened");
}

TEST(GridItem, DropsItsSequenceRoundAndRound) {
    SmallGame game;
    const auto shelf = game.Make("shelf_1");  // mug_1, mug_2, mug_2
    // The list has three entries and 7 mod 3 is 1, so the second one comes next, mug_2.
    shelf->droppedCount = 7;
    EXPECT_EQ(shelf->NextDrop()->itemId, 10002);
    // A plain remainder of -1 would be a negative index; the first entry is read instead.
    shelf->droppedCount = -1;
    EXPECT_EQ(shelf->NextDrop()->itemId, 10001) << "a stored number from elsewhere must not read outside the list";
    EXPECT_FALSE(game.Make("mug_1")->NextDrop());

    // The count is still -1, so the plain drop is mug_1, and two levels above it stands mug_3. An
    // increment of 50 stops at mug_6.
    shelf->BoostedParams = {.higherTierItems = 1, .tierIncrement = 2};
    EXPECT_EQ(shelf->NextBoostedDrop()->itemId, 10003);
    shelf->BoostedParams.tierIncrement = 50;
    EXPECT_EQ(shelf->NextBoostedDrop()->itemId, 10006) << "the best of the family";

    std::set<std::string> orders;
    // The order is drawn by chance, so the test asks for more than 5 different ones in 10 sacks
    // rather than for 10.
    for (int i = 0; i < 10; ++i) {
        std::string order;
        const auto sack = game.Make("sack_1");
        for (const auto& award : sack->guaranteedItems) order += std::to_string(award.itemId);
        orders.insert(order);
    }
    EXPECT_GT(orders.size(), 5u) << "each sack has an order of its own";

    const auto boosted = game.Make("cupboard_3");
    boosted->storedItems = 1;
    // One stored item and one extra make 2. Three takings leave 1, 0 and 0, so the total doesn't
    // go below zero.
    boosted->BoostedParams.extraItems = 1;
    for (const int left : {1, 0, 0}) {
        boosted->TakeStoredItem();
        EXPECT_EQ(boosted->StoredItemsTotal(), left);
    }
}

TEST(GridItem, RechargesStepByStep) {
    SmallGame game;
    const auto cupboard = game.Make("cupboard_3");  // 30 and 60 seconds
    cupboard->storedItems = 0;
    std::string log;
    for (int i = 0; i < 3; ++i) {
        // Both calls and results use the same start of 1000, so the log shows the durations 30 and
        // 60 and then 30 again: the list begins anew after its last step.
        cupboard->StartRecharge(1000);
        log +=
            std::to_string(cupboard->onRechargeTill) + "/" + std::to_string(cupboard->CurrentRechargeDuration()) + " ";
    }
    EXPECT_EQ(log, "1030/30 1060/60 1030/30 ");
    EXPECT_TRUE(cupboard->IsRecharging(1029));
    // The recharge is over at its last second, not one after it.
    EXPECT_FALSE(cupboard->IsRecharging(1030));

    const auto sack = game.Make("sack_1");  // one recharge, then it is used up
    sack->StartRecharge(1000);
    // With the timer cleared, a second start would set it again if the sack had a recharge left.
    sack->onRechargeTill = 0;
    sack->StartRecharge(1000);
    EXPECT_EQ(sack->onRechargeTill, 0);
}

TEST(GridItem, AStepBeyondAShortenedListOfRechargesIsNoHarm) {
    SmallGame game;
    const auto cupboard = game.Make("cupboard_3");
    // The stored step points to the next recharge, and the one that runs is the one before it.
    // With 30 and 60 in the list, step 1 means that 30 runs, 60 follows and the step goes back to
    // 0. A step outside the list is read as 0, whose forerunner is the last entry, 60.
    const std::tuple<int, int, int, int> cases[] = {
        // stored step, duration that runs, duration of the next recharge, step after it
        {9, 60, 30, 1},
        {2, 60, 30, 1},
        {-4, 60, 30, 1},
        {1, 30, 60, 0}};
    for (const auto& [step, running, next, after] : cases) {
        cupboard->rechargeTimeIx = step;
        EXPECT_EQ(cupboard->CurrentRechargeDuration(), running) << step;
        // Starting at time 0 makes the end of the recharge equal to its duration.
        cupboard->StartRecharge(0);
        EXPECT_EQ(cupboard->onRechargeTill, next) << step;
        EXPECT_EQ(cupboard->rechargeTimeIx, after) << step;
    }
}

TEST(GridItem, TakesTheBoostersOfItsKindOnce) {
    SmallGame game;
    const auto& split = Booster(game, "SPLIT_BOOSTER_1");  // up to level 4
    EXPECT_FALSE(game.Make("mug_1")->CanApplyBooster(split));
    EXPECT_TRUE(game.Make("mug_4")->CanApplyBooster(split));
    EXPECT_FALSE(game.Make("mug_5")->CanApplyBooster(split));
    EXPECT_FALSE(game.Make("mug_4", {.isLocked = true})->CanApplyBooster(split));
    EXPECT_FALSE(game.Make("flower_2")->CanApplyBooster(split));

    const auto cupboard = game.Make("cupboard_3");
    EXPECT_TRUE(cupboard->CanApplyBooster(Booster(game, "TIER_UP_BOOSTER_1")));
    // A boost that is still in use blocks another of its kind, so nothing is overwritten.
    cupboard->BoostedParams.higherTierItems = 1;
    EXPECT_FALSE(cupboard->CanApplyBooster(Booster(game, "TIER_UP_BOOSTER_1")));

    // Values set in the second one win and its zeros leave the first one's: the increment goes
    // from 9 to 1, but the extra item stays.
    EXPECT_EQ(BoostParams::Merge({.tierIncrement = 9, .extraItems = 1}, {.higherTierItems = 2, .tierIncrement = 1}),
              (BoostParams{.higherTierItems = 2, .tierIncrement = 1, .extraItems = 1}));
    BoostParams last{.higherTierItems = 1, .tierIncrement = 3};
    // Using up the last higher tier item clears the increment too; otherwise the result would
    // differ from an empty BoostParams.
    last.UseHigherTier();
    EXPECT_EQ(last, BoostParams());
}

TEST(GridItem, ABenchTakesWhatOneOfItsRecipesNeeds) {
    SmallGame game;
    const auto bench = game.Make("bench_1");  // mug_1 or mug_2 with flower_1
    EXPECT_FALSE(bench->TryPutIntoBench(game.Make("mug_3")));
    EXPECT_TRUE(bench->TryPutIntoBench(game.Make("flower_1")));
    EXPECT_FALSE(bench->containedItems[0]) << "the first slot is for mugs";
    // The flower slot is taken, and a second flower doesn't go into the free slot for mugs.
    EXPECT_FALSE(bench->TryPutIntoBench(game.Make("flower_1")));
    EXPECT_TRUE(bench->TryPutIntoBench(game.Make("mug_2")));
    EXPECT_FALSE(game.Make("mug_1")->TryPutIntoBench(game.Make("mug_1")));

    const auto busy = game.Make("bench_1");
    // A recipe is set and the timer runs, so the bench takes nothing more, and its contents are
    // the two mugs that will come out.
    busy->benchRecipeId = 1;
    busy->onRechargeTill = 5;
    EXPECT_FALSE(busy->TryPutIntoBench(game.Make("flower_1")));
    EXPECT_EQ(busy->BenchContents(), std::vector(2, game.Kind("mug_3")->id)) << "they are being made";
}

// Through JSON, as the local store and the server keep it.
Shared<GridItem> Stored(const Shared<GridItem>& item) {
    const std::string json = ToJson(*GridItem::ToStructure(item), JsonForm::Store);
    // The two records are different classes, so the reader has to be chosen by the item itself
    // before the JSON is read.
    return GridItem::FromStructure(item->bubbleResId >= 0
                                       ? Shared<GridItemStructure>(MakeShared(FromJson<BubbleItemStructure>(json)))
                                       : MakeShared(FromJson<GridItemStructure>(json)));
}

TEST(GridItem, ComesBackFromItsRecordAsItWas) {
    SmallGame game;
    std::vector<Shared<GridItem>> items;
    // The order of this list counts: the lines below change items by their index, and those at odd
    // places are made locked. The hidden bubble is added afterwards and gets index 8.
    for (const char* key : {"mug_1", "cupboard_3", "shelf_1", "sack_1", "chest_1", "bench_1", "choice_1", "CRYSTALS_1"})
        items.push_back(game.Make(key, {.isLocked = items.size() % 2 == 1, .isAdsRely = true}));
    items.push_back(game.Make("mug_2", {.bubbleResId = 3, .isHidden = true}));
    items[1]->StartRecharge(5);
    items[1]->BoostedParams = {1, 2, 3, 4};
    items[5]->TryPutIntoBench(game.Make("flower_1"));
    items[6]->guaranteedItems = {{.assetKind = AssetKind::ITEM, .itemId = 10003}};  // the choice is known

    for (const auto& item : items) {
        const auto again = Stored(item);
        // Records are compared as JSON, which shows the differing field. The drops, boosts and
        // bubble are compared on the items too, in case the record itself leaves something out.
        EXPECT_EQ(ToJson(*GridItem::ToStructure(again)), ToJson(*GridItem::ToStructure(item))) << item->ItemRes->Key();
        EXPECT_EQ(again->guaranteedItems, item->guaranteedItems) << item->ItemRes->Key();
        EXPECT_EQ(again->BoostedParams, item->BoostedParams);
        EXPECT_EQ(again->bubbleResId, item->bubbleResId);
    }
    EXPECT_EQ(GridItem::ToStructure(items[8])->flags, GridItemStructure::Hidden | GridItemStructure::Bubble);
    EXPECT_FALSE(GridItem::FromStructure(MakeShared<GridItemStructure>())) << "no configuration knows this item";
}

TEST(GridItem, ABenchNeverLosesAnItemToAConfigurationWithFewerSlots) {
    SmallGame game;
    const auto bench = game.Make("bench_1");
    const auto record = GridItem::ToStructure(bench);
    const auto flower = GridItem::ToStructure(game.Make("flower_1"));
    const auto slotsAfterReading = [&](GridItems items) {
        // The same record is used again with other contents, so the cases differ in nothing but
        // the items.
        record->factoryParams->benchParams->items = std::move(items);
        std::string slots;
        const auto again = GridItem::FromStructure(record);
        for (const auto& item : again->containedItems) slots += item ? 'x' : '-';
        return slots;
    };
    EXPECT_EQ(slotsAfterReading({}), "--");
    // The bench has two slots, so the flower stored in a third place moves to the free slot for
    // flowers.
    EXPECT_EQ(slotsAfterReading({nullptr, nullptr, flower}), "-x");
    // Three flowers don't fit into two slots, and the bench gets a third one rather than dropping
    // a flower.
    EXPECT_EQ(slotsAfterReading({flower, nullptr, flower, flower}), "xxx");
}

}  // namespace
}  // namespace hearth
