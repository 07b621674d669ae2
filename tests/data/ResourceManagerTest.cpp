/*
 * Turns the texts and rows of the configuration into typed resources and checks what becomes of
 * odd input. Awards, prices, cooldowns, phrases and scene parameters are read from short texts,
 * where some mistakes are skipped and others throw FormatError. ResourceManager and
 * EventBoardsConfig keep the rows in tables, and each table has its own answer to a repeated or
 * unknown key. Values meant for one player, such as quest parameters and payment overrides, are
 * laid over the registered rows afterwards, so registration has to come first.
 */
#include "data/resources/ResourceManager.h"

#include <gtest/gtest.h>

#include "SmallGame.h"
#include "data/resources/EventBoardsConfig.h"
#include "data/resources/OfferData.h"
#include "data/resources/RandomPhraseResource.h"
#include "engine/base/Error.h"
#include "engine/record/Enum.h"

namespace hearth {
namespace {

TEST(AwardText, TakesKindsAndItems) {
    // Names are read without regard to case or surrounding blanks, and a missing count means 1.
    // What is no known kind is taken for an item key, so even FREE becomes an item.
    const std::tuple<const char*, AssetKind, const char*, int> cases[] = {
        {"STARS:5", AssetKind::STARS, "", 5},
        {" credits ", AssetKind::CREDITS, "", 1},
        {"bp_exp:3", AssetKind::GameBoardEvent_BpExperience, "", 3},
        {"SPEED_UP", AssetKind::GENERATOR_SPEED_UP, "", 1},
        {"mug_1:2", AssetKind::ITEM, "mug_1", 2},
        {"FREE", AssetKind::ITEM, "FREE", 1},
    };
    std::string all;
    std::vector<QuestAward> expected;
    for (const auto& [text, kind, key, count] : cases) {
        all += (all.empty() ? "" : ",") + std::string(text);
        // The item id stays 0, as the parser knows only the key.
        expected.push_back({kind, 0, key, count});
    }
    EXPECT_EQ(ParseAwardList(all), expected);
    EXPECT_THROW(ParseAwardList("STARS:many"), FormatError);
}

TEST(ResourceManager, QuestsHaveThePricesOfThisPlayer) {
    SmallGame game;
    game.resources.RegisterQuests({{{.id = 5, .requiredStars = 1, .reward = "STARS:5"}, "12, 15,,x,20"}});
    const auto quest = game.resources.GetQuest(5);
    // Empty and unreadable parts of the list are dropped, and the ids around them still count.
    EXPECT_EQ(quest->UnlockQuestsId(), (std::vector{12, 15, 20}));
    EXPECT_EQ(quest->requireStars, 1);

    // The quest fetched above is changed in place, so its holders see the new price. Its stars and
    // rewards are taken over, but not its level, and id 6, which was never registered, is passed
    // over.
    game.resources.ApplyQuestParams({{.id = 5,
                                      .requiredLevel = 9,
                                      .requiredStars = 3,
                                      .reward = {{.assetKind = AssetKind::ITEM, .count = 2, .itemId = 10001}}},
                                     {.id = 6}},
                                    game.resources.Quests());
    EXPECT_EQ(quest->requireStars, 3);
    EXPECT_EQ(quest->requiredLevel, 0);
    EXPECT_EQ(quest->rewards, (std::vector{QuestAward{AssetKind::ITEM, 10001, "mug_1", 2}}));

    const auto unknown = game.resources.GetQuest(999);
    EXPECT_EQ(unknown->id, 999);
    // An unknown id gets a quest of its own that is kept, so asking twice gives the same one.
    EXPECT_EQ(game.resources.GetQuest(999), unknown);
}

TEST(ResourceManager, RepeatedRowsReplaceAreSkippedOrRefused) {
    SmallGame game;
    ResourceManager& resources = game.resources;
    resources.RegisterLevels({{1, 10, "STARS:1"}, {2, 20, ""}});
    EXPECT_THROW(resources.RegisterLevels({{1, 11, ""}, {1, 12, ""}}), ArgumentError);
    // The refused rows left the earlier table whole: level 1 still needs 10, not 11 or 12. A level
    // without a row needs 0.
    EXPECT_EQ(resources.GetLevelExperience(1), 10);
    EXPECT_EQ(resources.GetLevelExperience(3), 0);
    EXPECT_EQ(resources.MaxLevel(), 2);
    // 65537 is 65536 + 1, so its lowest sixteen bits are those of 1, and the pair is refused like
    // a repeated id.
    EXPECT_THROW(resources.RegisterBubbles({{.id = 1}, {.id = 65537}}), ArgumentError);

    resources.RegisterPayments({{.id = 9, .namePayment = "pack", .codePayment = "1", .priceString = "STARS:2"},
                                {.id = 3, .namePayment = "pack", .codePayment = "1", .priceString = "STARS:1"},
                                {.id = 3, .namePayment = "pack", .codePayment = "2"}});
    // Payments are told apart by name and code, not by id: the second row replaces the first under
    // pack.1, while the third shares its id 3 and still stays as pack.2.
    ASSERT_EQ(resources.AllPayments().size(), 2u);
    EXPECT_EQ(resources.GetPayment("pack.1")->priceString, "STARS:1");
    EXPECT_FALSE(resources.GetPayment("pack"));

    resources.ApplyPaymentOverrides({{.namePayment = "pack", .codePayment = "1", .priceString = "CASH:*2.50"},
                                     {.namePayment = "pack", .codePayment = "3"}});
    EXPECT_EQ(resources.GetPayment("pack.1")->cashPriceString, "2.50 $");
    EXPECT_EQ(resources.AllPayments()[0], resources.GetPayment("pack.1"));
    EXPECT_THROW(resources.AddPayment(*resources.GetPayment("pack.1")), ArgumentError);
    // This would throw if the override for pack.3 had created a payment, since AddPayment refuses
    // a key that is there already. Overrides only change what exists.
    resources.AddPayment(PaymentResource({.namePayment = "pack", .codePayment = "3"}));
    EXPECT_EQ(resources.AllPayments().size(), 3u);

    resources.RegisterPersons({{.id = "Katy"}, {.id = "Katy", .movingActions = "Run"}});
    EXPECT_EQ(resources.GetPerson("Katy").movingActions, "Run");
    // An unknown person throws, unlike an unknown payment, which gives null, or an unknown quest,
    // which is created.
    EXPECT_THROW(resources.GetPerson("Nobody"), ArgumentError);

    resources.RegisterInventorySlots({{7, 70}, {6, 50}, {6, 60}});
    EXPECT_EQ(resources.GetInventorySlotCost(6), 60);
    EXPECT_EQ(resources.GetInventorySlotCost(8), -1);
    ASSERT_EQ(resources.InventorySlots().size(), 2u);
    // The rows are sorted by slot: 7 came first but stands behind 6, whose later cost of 60 won.
    EXPECT_EQ(resources.InventorySlots()[1].cost, 70);
}

TEST(PaymentResource, ReadsPrices) {
    const auto price = [](const char* text, const char* cooldown = "") {
        return PaymentResource({.priceString = text, .cooldown = cooldown});
    };
    using Table = std::map<std::string, std::string>;
    EXPECT_EQ(price("*CREDITS* : 5,, STARS").ParsePriceTable(), (Table{{"CREDITS", "5"}, {"STARS", "1"}}));
    // With the cooldown TrackA the price is looked for inside the names, and 15 is what counts
    // here. Without it, as the next line shows, the same kind of text is a plain name with the
    // amount 1.
    EXPECT_EQ(price("X CREDITS_123_x2 CREDITS_15_x2", "TrackA").ParsePriceTable(), (Table{{"CREDITS", "15"}}));
    EXPECT_EQ(price("CREDITS_15_x2").ParsePriceTable(), (Table{{"CREDITS_15_x2", "1"}}));
    EXPECT_THROW(price("STARS,STARS:2").ParsePriceTable(), FormatError);

    EXPECT_EQ(price("GOLD_CHEST_KEY:2, CREDITS:many").AmountOf(EnumName(PaymentKind::GOLD_CHEST_KEY)), 2);
    // AmountOf gives 0 for an amount that it can't read, and the faulty entry doesn't spoil the
    // one before it.
    EXPECT_EQ(price("GOLD_CHEST_KEY:2, CREDITS:many").AmountOf(EnumName(PaymentKind::CREDITS)), 0);

    PaymentResource cash = price("CASH:*4.90");
    EXPECT_TRUE(cash.HasCashPrice());
    EXPECT_DOUBLE_EQ(cash.defaultPrice, 4.9);
    // The shown price keeps the digits as written, so 4.90 doesn't shrink to 4.9.
    EXPECT_EQ(cash.cashPriceString, "4.90 $");
    EXPECT_FALSE(price("CREDITS:5").HasCashPrice());
    // A cash price is read as soon as the payment is built, so the constructor itself throws.
    EXPECT_THROW(price("CASH:much"), FormatError);

    cash.priceString = "CREDITS:5";
    cash.productType = "CHEST";
    cash.productLabel = "Rarely";
    // New texts take effect only through Initialise, which must also clear what the earlier price
    // left behind. An unknown label falls back to None, but an unknown product type throws.
    cash.Initialise();
    EXPECT_FALSE(cash.HasCashPrice()) << "it was sold for money before";
    EXPECT_EQ(cash.bankProductType, ProductCategory::CHEST);
    EXPECT_EQ(cash.label, ProductLabel::None);
    cash.productType = "SHIP";
    EXPECT_THROW(cash.Initialise(), FormatError);
}

TEST(PaymentResource, ReadsCooldowns) {
    // ONCE is told apart by its negative sign. A bare number means hours, so 3 gives 3 * 3600 =
    // 10800. 99999 days would be 8639913600 seconds, more than an int holds, and stop at its
    // maximum. Unreadable texts give 0.
    const std::pair<const char*, int> cases[] = {
        {"ONCE", -86400}, {"once", -86400}, {" daily ", 86400}, {"2*", 0},   {"30s", 30}, {"30m", 1800},
        {"4h", 14400},    {"2d", 172800},   {"3", 10800},       {"soon", 0}, {"", 0},     {"99999d", 2147483647}};
    for (const auto& [text, seconds] : cases)
        EXPECT_EQ(PaymentResource({.cooldown = text}).CooldownSeconds(), seconds) << text;
}

TEST(OfferData, TakesItsLooksFromTheMetaTextAndTheRestFromTheFirstVariant) {
    ProductStructure product{
        .content = {{AssetKind::CREDITS, 5}},
        .meta = R"({"key": "mine", "iconKey": "gift", "priceDiscount": 50, "purchaseKey": "old"})"};
    EXPECT_EQ(OfferData::FromProduct(product).key, "mine");
    product.purchaseMethodVariants = {
        MakeShared(PurchaseVariantStructure{.purchaseKey = "a", .expiryTime = 9, .productName = "pack"})};
    const OfferData offer = OfferData::FromProduct(product);
    // Once there is a variant, its product name and purchase key make up the key, and mine from
    // the meta text no longer counts. The icon still comes from there.
    EXPECT_EQ(offer.key, "pack_a");
    EXPECT_EQ(offer.iconKey, "gift");
    EXPECT_EQ(offer.content.size(), 1u);
    product.meta = "{";
    EXPECT_THROW(OfferData::FromProduct(product), FormatError);
}

TEST(EventBoardsConfig, HasATableForEachBoard) {
    SmallGame game;
    EventBoardsConfig boards;
    boards.Register({{.boardId = 7, .quests = {{{.id = 1}}}, .levels = {{-1, 5}, {1, 10}}, .bubbles = {{.id = 4}}}});
    EXPECT_EQ(boards.GetQuests(7)->size(), 1u);
    EXPECT_FALSE(boards.GetQuests(8));
    EXPECT_EQ(boards.GetLevel(7, 1)->experience, 10);
    EXPECT_FALSE(boards.GetLevel(7, 3));
    // GetBubble takes no board id but goes by the board being shown, so the bubble of board 7
    // isn't found.
    EXPECT_FALSE(boards.GetBubble(4)) << "the main board is shown";
    EXPECT_THROW(boards.Register({{.boardId = 7, .quests = {{{.id = 1}}, {{.id = 1}}}}}), ArgumentError);
    // The refused registration left the old tables in place, and the row for level -1 counts as
    // one of the two.
    EXPECT_EQ(boards.GetLevels(7).size(), 2u);
}

TEST(PhraseStore, KnowsWhoSaysWhat) {
    const PhraseStore store({{1, " Katy,, Rose "}, {2, ", ,"}});
    EXPECT_EQ(store.Phrases()[0].persons, (std::vector<std::string>{"Katy", "Rose"}));
    // A text of nothing but commas and blanks gives no persons, rather than persons with empty
    // names.
    EXPECT_TRUE(store.Phrases()[1].persons.empty());
}

TEST(SceneParamsTable, ShortensTheLongestFirst) {
    const auto read = [](const char* text) {
        return SceneParamsTable({{"world.minAnimationDurationAndSubtractSeconds", text}}).DurationSubtractions;
    };
    using Pairs = std::vector<std::pair<float, float>>;
    // An entry with a single number, such as 7, is left out and the others stay. An unreadable
    // number, as in the next case, empties the whole list.
    EXPECT_EQ(read("10, 2.5; 20,5;7"), (Pairs{{20, 5}, {10, 2.5f}}));
    PrintLog(false);
    EXPECT_EQ(read("10,2;20,x"), Pairs());
    PrintLog(true);
}

TEST(CharacterWalkingRange, LeavesOutWhatIsNoQuest) {
    SmallGame game;
    game.resources.RegisterWalkingRanges({{"Rose", "3, 5,,x", ""}, {"Nobody", "1", ""}});
    // A row whose name is no known character is skipped without an error, and the rows beside it
    // stay.
    ASSERT_EQ(game.resources.WalkingRanges.size(), 1u);
    EXPECT_EQ(game.resources.WalkingRanges[0].Character, CharacterId::Rose);
    EXPECT_EQ(game.resources.WalkingRanges[0].Range, (std::vector{3, 5}));
}

}  // namespace
}  // namespace hearth
