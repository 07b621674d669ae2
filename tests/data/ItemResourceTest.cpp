/*
 * A configuration table is turned into item kinds here, and the tests check what is derived from
 * its rows: classes, parsed lists, durations, prices, families and recipes. Texts in a row name
 * other items, so they can be read only when the whole table is known, and a kind fetched before a
 * new registration may be an old object. Tests that need a changed table take the rows of
 * SmallGame, alter a few and register them again.
 */
#include "data/resources/ItemResource.h"

#include <gtest/gtest.h>

#include "SmallGame.h"
#include "data/resources/BoosterItemResource.h"
#include "data/resources/ChoiceRewardBoxResource.h"
#include "data/resources/CurrencyItemResource.h"
#include "engine/base/Error.h"

namespace hearth {
namespace {

// The ids of a list; a count of 0 is not told.
std::string Text(const std::vector<GenericAwardStructure>& awards) {
    std::string text;
    for (const auto& award : awards)
        text += std::to_string(award.itemId) + (award.count ? "x" + std::to_string(award.count) + " " : " ");
    return text;
}

TEST(ItemResource, TheIdDecidesTheClass) {
    // The ids stand on both sides of each border, such as 3999 and 4000, so a range that is off by
    // one is noticed.
    const std::pair<int, const std::type_info&> cases[] = {
        {3999, typeid(RewardItemResource)},      {4000, typeid(ChoiceRewardBoxResource)},
        {4999, typeid(ChoiceRewardBoxResource)}, {5000, typeid(CurrencyItemResource)},
        {6999, typeid(CurrencyItemResource)},    {7000, typeid(BoosterItemResource)},
        {9999, typeid(BoosterItemResource)},     {10000, typeid(ItemResource)}};
    for (const auto& [id, type] : cases) {
        const Shared<ItemResource> made = ItemResource::FromConfigRecord({.id = id});
        const ItemResource& item = *made;
        // With a reference to a class that has virtual functions, typeid tells the class of the
        // object behind it, not ItemResource.
        EXPECT_TRUE(typeid(item) == type) << id;
    }
}

TEST(ItemResource, ReadsItsTextsOnceAllItemsAreKnown) {
    SmallGame game;
    EXPECT_EQ(Text(game.Kind("shelf_1")->guaranteedItems), "10001 10002 10002 ");
    EXPECT_TRUE(game.Kind("shelf_1")->IsGenerator());
    // An entry without content is skipped. Kept leaves the number beside the item, so "mug_1:3" is
    // one award and "mug_2:0" stays with a count of 0. Without it the item is repeated, three
    // times for the mug and not at all for the zero.
    EXPECT_EQ(Text(game.resources.Items().ParseItemList("mug_1:3, ,mug_2:0", ItemTable::Counts::Kept)),
              "10001x3 10002 ");
    EXPECT_EQ(Text(game.resources.Items().ParseItemList("mug_1:3, ,mug_2:0")), "10001 10001 10001 ");
    // An entry without a weight counts 100, so the sum is 2.5 + 100.
    EXPECT_EQ(game.resources.Items().ParseWeightedList("mug_1:2.5,mug_2").VarietySum(), 102.5);
    EXPECT_EQ(game.Kind("chest_1")->rechargeTimeSec, 150);
    EXPECT_EQ(game.Kind("CRYSTALS_1")->guaranteedItems, (std::vector{GenericAwardStructure{AssetKind::CREDITS, 5}}));

    const auto actionOf = [&](const char* key) {
        return dynamic_cast<const BoosterItemResource&>(*game.Kind(key)).type;
    };
    EXPECT_EQ(actionOf("TIER_UP_BOOSTER_1"), BoosterAction::TierUp);
    EXPECT_EQ(actionOf("MAGIC_WAND_1"), BoosterAction::Split);
}

// No float is exactly 0.7.
TEST(ItemResource, FractionsInATableCountAsWritten) {
    SmallGame game;
    game.profile.donationCategory = 1;
    auto rows = SmallGame::Items();
    rows.front().bubblePrice = 100;
    // Each value from 0.01 to 9.99 is tried. For 0.70 the kind must have 42 seconds and, with a
    // base price of 100, a bubble price of 70; a nearest float a little below 0.7 could be cut
    // down to 41 or 69. The seconds are whole numbers cut off, so 0.01 gives 0.
    for (int hundredths = 1; hundredths < 1000; ++hundredths) {
        rows.front().rechargeTimeMin = game.resources.BubblePriceMultiplier = static_cast<float>(hundredths) / 100;
        // The seconds are worked out during registration, so the table is registered anew for each
        // value and the kind fetched again.
        game.resources.RegisterItems(rows);
        const ItemResource& item = *game.Kind("mug_1");
        ASSERT_EQ(item.rechargeTimeSec, hundredths * 60 / 100) << hundredths;
        ASSERT_EQ(item.BubblePrice(), hundredths);
    }
}

TEST(ItemResource, AFaultyTableLeavesTheOneBefore) {
    SmallGame game;
    const auto mug = game.Kind("mug_1");
    // Each case starts from fresh rows and spoils the first one, mug_1, so the faults don't add
    // up.
    const auto with = [&](auto change) {
        auto rows = SmallGame::Items();
        change(rows.front());
        return rows;
    };
    // Level 2 of the mugs is already taken by mug_2, as is the id 10002 in the next line.
    EXPECT_THROW(game.resources.RegisterItems(with([](auto& row) { row.level = 2; })), ArgumentError);
    EXPECT_THROW(game.resources.RegisterItems(with([](auto& row) { row.id = 10002; })), ArgumentError);
    // An unknown item, a count that is no number and an empty count are refused, in both of these
    // columns.
    for (const char* text : {"nothing_1", "mug_2:many", "mug_2:"}) {
        EXPECT_THROW(game.resources.RegisterItems(with([&](auto& row) { row.dropOnMergedStr = text; })), FormatError);
        EXPECT_THROW(game.resources.RegisterItems(with([&](auto& row) { row.generatedItemsStr = text; })), FormatError);
    }
    // The same object must still be there, not an equal one: a refused table replaces nothing.
    EXPECT_EQ(game.Kind("mug_1"), mug);
}

TEST(ItemTable, KnowsFamiliesAndWhatBecomesAGenerator) {
    SmallGame game;
    EXPECT_EQ(game.resources.GetItemAbove(*game.Kind("mug_1"), 2), game.Kind("mug_3"));
    EXPECT_FALSE(game.resources.GetItemAbove(*game.Kind("mug_6"), 1));
    // A part is something that can be merged up to a generator without being one itself.
    // cupboard_1 leads to cupboard_3, while the mugs lead to none.
    EXPECT_TRUE(game.Kind("cupboard_1")->IsGeneratorPart);
    EXPECT_FALSE(game.Kind("cupboard_3")->IsGeneratorPart);
    EXPECT_FALSE(game.Kind("mug_1")->IsGeneratorPart);

    auto rows = SmallGame::Items();
    std::erase_if(rows, [](const auto& row) { return row.family == "cupboard" && row.level == 2; });
    game.resources.RegisterItems(rows);
    EXPECT_FALSE(game.Kind("cupboard_1")->IsGeneratorPart) << "a level is missing on the way up";
}

TEST(ItemTable, TellsBenchesWhatTheyCanCraft) {
    SmallGame game;
    const auto bench = game.Kind("bench_1");
    // Both recipes need flower_1, but it is listed once, in the order in which the recipes name
    // their items.
    EXPECT_EQ(bench->containableItems, (std::vector{10001, 10101, 10002}));
    EXPECT_EQ(bench->craftSlotsFamily, (std::vector<std::string>{"mug", "flower"}));
    EXPECT_TRUE(bench->definedCraftSlotsFamilies);
    EXPECT_EQ(game.resources.GetRecipeProducing(*game.Kind("mug_3"))->id, 1);
    EXPECT_FALSE(game.resources.GetRecipeProducing(*game.Kind("mug_1")));

    game.resources.RegisterItems(SmallGame::Items());
    EXPECT_EQ(game.Kind("bench_1")->benchRecipes.size(), 2u) << "a configuration without recipes keeps those before";

    game.resources.RegisterItems(SmallGame::Items());
    // 65537 is 65536 + 1, so 16 bits of it leave 1.
    game.resources.RegisterBenchRecipes({{.id = 65537, .requireItemsStr = "mug_1", .resultItemsStr = "mug_2"}});
    EXPECT_EQ(game.Kind("bench_1")->benchRecipes.at(0)->id, 1) << "ids have 16 bits";
    EXPECT_FALSE(game.Kind("bench_1")->definedCraftSlotsFamilies) << "the recipe needs less than the bench holds";
    // The bench still has two slots, but their families are empty as the recipe can't tell what
    // belongs in each.
    EXPECT_EQ(game.Kind("bench_1")->craftSlotsFamily, std::vector<std::string>(2));
}

}  // namespace
}  // namespace hearth
