#include "server/core/Content.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <bit>
#include <set>

#include "data/resources/CharacterWalkingRange.h"
#include "data/resources/ScreenplayActResource.h"
#include "engine/base/ContentFolder.h"
#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "engine/record/Enum.h"
#include "protocol/record/InitialGridCell.h"
#include "protocol/record/ProfileRecords.h"
#include "server/core/MissingNames.h"
#include "tests/engine/system/TestFolder.h"
#include "tests/server/TestTables.h"

// What a designer changes can break the game in ways that no program notices before a player does.
namespace hearth::server {
namespace {

class ContentTest : public testing::Test {
protected:
    const Content content{ContentFolder() / "server"};
    const ConfigsPush& configs = content.Configs();
    const GameRules& rules = content.Rules();
};

template <class Rows, class Field>
void ExpectUnique(const Rows& rows, Field field, const char* table) {
    std::set<std::remove_cvref_t<decltype(std::invoke(field, rows.front()))>> seen;
    for (const auto& row : rows) EXPECT_TRUE(seen.insert(std::invoke(field, row)).second) << "twice in " << table;
}

std::vector<int> QuestIds(const std::string& text) {
    std::vector<int> ids;
    if (text.empty()) return ids;
    for (const std::string_view piece : Split(text, ',')) ids.push_back(ParseInt(piece).value_or(-1));
    return ids;
}

// The cells of a board as a designer writes them.
void ExpectBoard(const Content& content, const std::vector<std::vector<std::string>>& rows) {
    EXPECT_EQ(rows.size(), 9u);
    for (const std::vector<std::string>& row : rows) {
        EXPECT_EQ(row.size(), 7u);
        for (const std::string& text : row) {
            const auto cell = InitialGridCell::Parse(text);
            EXPECT_TRUE(!cell || content.Item(cell->key)) << text;
        }
    }
}

TEST_F(ContentTest, RowsAreThereOnceAndSpeakOfWhatThereIs) {
    ExpectUnique(*configs.levels, &LevelConfigRecord::level, "levels");
    ExpectUnique(*configs.quests, &QuestConfigRecord::id, "quests");
    ExpectUnique(*configs.bubles, &BubbleConfigRecord::id, "bubles");
    ExpectUnique(*configs.benchRecipes, &BenchRecipeConfigRecord::id, "benchRecipes");
    ExpectUnique(*configs.inventorySlotsPrice, &InventorySlotPriceRecord::slot, "inventorySlotsPrice");
    ExpectUnique(*configs.dialogs, &DialogConfigRecord::id, "dialogs");
    ExpectUnique(*configs.payments, &PaymentConfigRecord::id, "payments");
    ExpectUnique(
        *configs.payments, [](const auto& row) { return row.namePayment + "." + row.codePayment; }, "payments");
    ExpectUnique(rules.shop.products, &ShopProduct::name, "products");

    // Each of these throws for a name that nobody has, or for a broken number.
    for (const ItemConfigRecord& item : *configs.items) {
        SCOPED_TRACE(item.key);
        EXPECT_NO_THROW(content.WeightedItems(item.generatedItemsStr));
        EXPECT_NO_THROW(content.ItemIds(item.dropOnMergedStr + "," + item.dropOnDisposedStr));
        if (item.id >= 5000 && item.id < 7000) {
            ASSERT_EQ(content.Awards(item.guaranteedItemsStr).size(), 1u);
            EXPECT_NE(content.Awards(item.guaranteedItemsStr)[0].assetKind, AssetKind::ITEM);
            EXPECT_NE(item.guaranteedItemsStr.find(':'), std::string::npos);
        } else {
            EXPECT_NO_THROW(content.ItemIds(item.guaranteedItemsStr));
        }
        for (const int recipe : item.benchRecipes) EXPECT_TRUE(content.Recipe(recipe));
        EXPECT_EQ(item.family.ends_with("_BOOSTER"), item.id >= 7000 && item.id < 10000);
        for (std::string_view rest = item.applicableBoostersStr; !rest.empty();) {
            const std::string_view piece = rest.substr(0, rest.find(','));
            rest.remove_prefix(std::min(rest.size(), piece.size() + 1));
            EXPECT_TRUE(content.ItemOf(Trim(piece), 1)) << piece;
        }
    }
    for (const LevelConfigRecord& level : *configs.levels)
        for (const GenericAwardStructure& award : content.Awards(level.rewards))
            EXPECT_EQ(award.assetKind, AssetKind::ITEM) << "the level box shows items only, level " << level.level;
    for (const PaymentConfigRecord& payment : *configs.payments) {
        SCOPED_TRACE(payment.namePayment);
        EXPECT_NO_THROW(content.Awards(payment.paymentParams));
        const std::vector<GenericAwardStructure> prices = content.Prices(payment.priceString, payment.cooldown);
        EXPECT_FALSE(prices.empty());
        ExpectUnique(prices, &GenericAwardStructure::assetKind, "a price");
    }
    for (const BuffConfigRecord& buff : *configs.buffs) EXPECT_EQ(EnumName(static_cast<BuffKind>(buff.id)), buff.name);
    for (const BubbleConfigRecord& bubble : *configs.bubles) {
        EXPECT_NO_THROW(content.ItemIds(bubble.awardStr + "," + bubble.burstAwardStr));
        EXPECT_GE(bubble.concurrentLimit, 1);
    }
    for (const FortuneWheelSectorRecord& sector : *configs.fortuneWheelsConfig)
        EXPECT_NO_THROW(content.Awards(sector.reward));
    for (const ShopProduct& product : rules.shop.products) {
        EXPECT_FALSE(content.Awards(product.content).empty()) << product.name;
        EXPECT_FALSE(content.Prices(product.prices).empty()) << product.name;
        if (product.section == CatalogSectionId::Offers) EXPECT_TRUE(content.Payment(product.name)) << product.name;
    }
    EXPECT_NO_THROW(content.WeightedItems(rules.shop.flashSale.items));
    for (const auto& [id, chance] : content.WeightedItems(rules.shop.flashSale.items))
        EXPECT_GT(content.Item(id)->storePrice, 0) << content.Item(id)->key;
    EXPECT_TRUE(content.Payment(rules.piggyBank.paymentId));
    std::set<std::string> stepPayments;
    for (const Marathon& marathon : rules.marathons)
        for (const MarathonStep& step : marathon.steps) {
            EXPECT_FALSE(content.Awards(step.awards).empty());
            if (!step.paymentId.empty()) stepPayments.insert(step.paymentId);
        }
    for (const std::string& payment : stepPayments) {
        ASSERT_TRUE(content.Payment(payment)) << payment;
        EXPECT_EQ(content.Payment(payment)->paymentTypeKey, "SPECIAL_PACK")
            << "whoever buys it in the shop takes a step";
    }
    for (const Gift& gift : rules.gifts) {
        const std::vector<GenericAwardStructure> awards = content.Awards(gift.awards);
        EXPECT_TRUE(std::ranges::any_of(awards, [](const auto& award) { return award.assetKind == AssetKind::ITEM; }))
            << "no window opens for balances alone: " << gift.awards;
        EXPECT_EQ(gift.messageEn.empty(), gift.messageRu.empty());
    }
}

TEST_F(ContentTest, EventsGiveWhatTheyCount) {
    ExpectBoard(content, rules.newPlayer.board);
    for (const EventBoard& event : rules.events) {
        SCOPED_TRACE(event.titleKey);
        const GameBoardConfigRecord* const config = content.Board(event.boardId);
        ASSERT_TRUE(config);
        EXPECT_GT(event.days, 0);
        int level = 0;
        for (const BoardLevelConfigRecord& row : config->levels) {
            EXPECT_TRUE(row.level == ++level || (row.level == -1 && &row == &config->levels.back()));
            EXPECT_GT(row.experience, 0);
            EXPECT_FALSE(content.Awards(row.rewards).empty());
            EXPECT_NO_THROW(content.Awards(row.expensiveRewards));
        }
        if (event.type != GameBoardType::Generic) continue;
        ExpectBoard(content, event.board);

        // From what lies there at the beginning, taps and merges must lead to points.
        std::set<std::string> families;
        for (const std::vector<std::string>& row : event.board)
            for (const std::string& cell : row)
                if (!cell.empty()) families.insert(cell.substr(0, cell.find_last_of('_')));
        int points = 0;
        for (const ItemConfigRecord& item : *configs.items)
            if (families.contains(item.family))
                for (const int ticket : content.ItemIds(item.dropOnMergedStr))
                    for (const GenericAwardStructure& award : content.Awards(content.Item(ticket)->guaranteedItemsStr))
                        points += award.assetKind == AssetKind::GameBoardEvent_BpExperience ? award.count : 0;
        EXPECT_GT(points, 0);
    }
}

TEST_F(ContentTest, AllQuestsCanBeReachedAndAreSpokenOf) {
    std::set<int> reached;
    std::vector<int> open;
    for (const QuestConfigRecord& quest : *configs.quests)
        if (quest.unlockedByDefault) open.push_back(quest.id);
    while (!open.empty()) {
        const QuestConfigRecord* const quest = content.Quest(0, open.back());
        open.pop_back();
        ASSERT_TRUE(quest);
        if (!reached.insert(quest->id).second) continue;
        EXPECT_NO_THROW(content.Awards(quest->reward));
        for (const int next : QuestIds(quest->unlockQuests)) open.push_back(next);
    }
    EXPECT_EQ(reached.size(), configs.quests->size());
    const auto hasDialog = [&](int id) {
        return std::ranges::find(*configs.dialogs, id, &DialogConfigRecord::id) != configs.dialogs->end();
    };
    for (const DialogConfigRecord& line : *configs.dialogs)
        EXPECT_TRUE(line.nextId == 0 || hasDialog(line.nextId)) << line.id;
    for (const QuestConfigRecord& quest : *configs.quests) {
        EXPECT_TRUE(hasDialog(quest.id * 100)) << quest.id;
        EXPECT_TRUE(quest.appearDialogId == 0 || hasDialog(quest.appearDialogId)) << quest.id;
    }
    for (const DiaryConfigRecord& moment : *configs.diaryRecords) EXPECT_TRUE(reached.contains(moment.targetId));
}

// Whoever lives in the home is there between two quests; without a way from one to the next nobody would ever be.
TEST_F(ContentTest, EverybodyIsKnownAndHasAWayThroughTheQuests) {
    const auto leadsTo = [&](int from, int to) {
        std::set<int> reached;
        std::vector<int> open{from};
        while (!open.empty()) {
            const int id = open.back();
            open.pop_back();
            if (id == to) return true;
            const QuestConfigRecord* const quest = content.Quest(0, id);
            if (quest && reached.insert(id).second)
                for (const int next : QuestIds(quest->unlockQuests)) open.push_back(next);
        }
        return false;
    };
    for (const CharacterRangeRecord& row : *configs.rangeOfQuests) {
        EXPECT_TRUE(ParseEnum<CharacterId>(row.character)) << row.character;
        EXPECT_FALSE(row.range.empty()) << row.character;
        for (const std::string& range : {row.range, row.rangesDeniedWalking}) {
            const std::vector<int> ids = QuestIds(range);
            EXPECT_NE(ids.size(), 1u) << row.character << ": " << range;
            for (std::size_t i = 1; i < ids.size(); ++i)
                EXPECT_TRUE(content.Quest(0, ids[i - 1]) && leadsTo(ids[i - 1], ids[i]))
                    << row.character << ": " << range;
        }
    }
    const auto isKnown = [&](std::string_view name) {
        return ParseEnum<CharacterId>(name) &&
               std::ranges::find(*configs.persons, name, &PersonConfigRecord::id) != configs.persons->end();
    };
    for (const DialogConfigRecord& line : *configs.dialogs)
        EXPECT_TRUE(isKnown(line.person1) && isKnown(line.person2)) << "line " << line.id;
    for (const ScreenplayActRecord& act : *configs.screenplayActs) {
        SCOPED_TRACE("scene " + std::to_string(act.screenplayId) + ", act " + std::to_string(act.actNumber));
        EXPECT_TRUE(ParseEnum<ActType>(act.actType, Letters::AnyCase)) << act.actType;
        if (!act.subjects.empty())
            for (const std::string_view name : Split(act.subjects, ',')) EXPECT_TRUE(isKnown(Trim(name))) << name;
    }
}

// The items that a player of this level can make as many of as the energy lasts: what the generators give that the
// start and the level rewards are enough for, and everything above.
std::set<int> EndlessItems(const Content& content, int level) {
    std::map<std::string, int> parts;  // in pieces of the first tier
    const auto add = [&](const ItemConfigRecord& item) { parts[item.family] += 1 << (item.level - 1); };
    for (const auto& row : content.Rules().newPlayer.board)
        for (const std::string& text : row)
            if (const auto cell = InitialGridCell::Parse(text); cell && !cell->isHidden)
                if (const ItemConfigRecord* item = content.Item(cell->key)) add(*item);
    for (int reached = 2; reached <= level; ++reached)
        for (const GenericAwardStructure& award : content.Awards(content.Level(reached)->rewards))
            for (int i = 0; i < award.count; ++i) add(*content.Item(award.itemId));

    std::set<int> items;
    const auto addChain = [&](int id) {
        for (const ItemConfigRecord* item = content.Item(id); item && items.insert(item->id).second;)
            item = content.ItemOf(item->family, item->level + 1);
    };
    for (const auto& [family, pieces] : parts) {
        const ItemConfigRecord* const best = content.ItemOf(family, std::bit_width(static_cast<unsigned>(pieces)));
        if (!best || best->disposable) continue;
        for (const auto& [id, chance] : content.WeightedItems(best->generatedItemsStr)) addChain(id);
    }
    for (const ItemConfigRecord& bench : *content.Configs().items) {
        if (bench.benchRecipes.empty() || parts[bench.family] < 1 << (bench.level - 1)) continue;
        for (const int id : bench.benchRecipes) {
            const std::vector<int> needed = content.ItemIds(content.Recipe(id)->requireItemsStr);
            EXPECT_EQ(std::ssize(needed), bench.benchCapacity);
            if (std::ranges::all_of(needed, [&](int item) { return items.contains(item); }))
                for (const int made : content.ItemIds(content.Recipe(id)->resultItemsStr)) addChain(made);
        }
    }
    return items;
}

TEST_F(ContentTest, EveryOrderCanBeMadeFromWhatTheBoardGives) {
    const auto check = [&](const OrderTemplate& order, int level) {
        SCOPED_TRACE(order.items + " at level " + std::to_string(level));
        const std::set<int> endless = EndlessItems(content, level);
        EXPECT_FALSE(content.ItemIds(order.items).empty());
        for (const int id : content.ItemIds(order.items)) EXPECT_TRUE(endless.contains(id)) << content.Item(id)->key;
        // Its card would look ready as soon as there is one of them.
        ExpectUnique(content.ItemIds(order.items), std::identity(), "an item of an order");
        const auto awards = content.Awards(order.awards);
        EXPECT_TRUE(std::ranges::any_of(awards, [](const auto& award) { return award.assetKind == AssetKind::STARS; }));
    };
    for (const OrderTemplate& order : rules.orders.opening) check(order, 1);
    for (const OrderTemplate& order : rules.orders.later) check(order, order.fromLevel);
    // The tutorial asks for these two.
    EXPECT_EQ(rules.orders.opening[0].items, "TOOLS_2");
    EXPECT_EQ(rules.orders.opening[1].items, "TOOLS_3");
    for (const LevelConfigRecord& level : *configs.levels)
        for (const TaskComplexity complexity : {TaskComplexity::SupEasy, TaskComplexity::Easy, TaskComplexity::Medium})
            EXPECT_TRUE(std::ranges::any_of(rules.orders.later,
                                            [&](const OrderTemplate& order) {
                                                return order.complexity == complexity &&
                                                       order.fromLevel <= level.level && level.level <= order.toLevel;
                                            }))
                << "no " << EnumName(complexity) << " order at level " << level.level;
}

// Three orders are open, one of each difficulty. A bench is slow: when two of them wait for it, nothing is near.
TEST_F(ContentTest, BenchesWorkForOneOrderAtATime) {
    std::set<std::string> baked;
    for (const BenchRecipeConfigRecord& recipe : *configs.benchRecipes)
        for (const int id : content.ItemIds(recipe.resultItemsStr)) baked.insert(content.Item(id)->family);
    for (const LevelConfigRecord& level : *configs.levels) {
        std::set<TaskComplexity> waiting;
        for (const OrderTemplate& order : rules.orders.later)
            if (order.fromLevel <= level.level && level.level <= order.toLevel)
                for (const int id : content.ItemIds(order.items))
                    if (baked.contains(content.Item(id)->family)) waiting.insert(order.complexity);
        EXPECT_LE(waiting.size(), 1u) << "level " << level.level;
    }
}

// The best tools give nothing of the lowest tiers any more.
TEST_F(ContentTest, LateOrdersCanBeMadeWithTheBestTools) {
    std::map<std::string, int> lowest;
    for (const ItemConfigRecord& tool : *configs.items) {
        if (!tool.useEnergy || content.ItemOf(tool.family, tool.level + 1)) continue;
        for (const auto& [id, chance] : content.WeightedItems(tool.generatedItemsStr)) {
            const ItemConfigRecord& given = *content.Item(id);
            int& level = lowest.emplace(given.family, given.level).first->second;
            level = std::min(level, given.level);
        }
    }
    for (const OrderTemplate& order : rules.orders.later)
        if (order.toLevel >= configs.levels->back().level)
            for (const int id : content.ItemIds(order.items))
                EXPECT_GE(content.Item(id)->level, lowest[content.Item(id)->family]) << order.items;
}

TEST_F(ContentTest, SomebodyWantsTheBestOfEachFamily) {
    std::set<int> wanted;
    for (const OrderTemplate& order : rules.orders.later)
        for (const int id : content.ItemIds(order.items)) wanted.insert(id);
    for (const int id : EndlessItems(content, configs.levels->back().level))
        if (id >= 10000 && id < 13000 && !content.ItemOf(content.Item(id)->family, content.Item(id)->level + 1))
            EXPECT_TRUE(wanted.contains(id)) << content.Item(id)->key;
}

// Two of the highest never merge, nor do benches and chests that are open. If nothing else could be done with them,
// they would fill the board for good. But a bench that orders need must never be gone.
TEST_F(ContentTest, WhatNeverMergesCanBeSoldUnlessOrdersNeedIt) {
    std::set<std::string> ordered;
    for (const OrderTemplate& order : rules.orders.later)
        for (const int id : content.ItemIds(order.items)) ordered.insert(content.Item(id)->family);
    const auto makesOrdered = [&](int recipe) {
        return std::ranges::any_of(content.ItemIds(content.Recipe(recipe)->resultItemsStr),
                                   [&](int id) { return ordered.contains(content.Item(id)->family); });
    };
    for (const ItemConfigRecord& item : *configs.items) {
        if (std::ranges::any_of(item.benchRecipes, makesOrdered)) {
            EXPECT_EQ(item.sellPrice, 0) << item.key;
            continue;
        }
        const bool isTapped = item.id >= 5000 && item.id < 7000;
        const bool neverMerges =
            !content.ItemOf(item.family, item.level + 1) || !item.benchRecipes.empty() || item.needUnlock;
        EXPECT_TRUE(isTapped || !neverMerges || item.sellPrice > 0) << item.key;
    }
}

TEST_F(ContentTest, EverythingHasAPictureAndANameInBothLanguages) {
    for (const TableMistake& missing : FindMissingNames(content, ContentFolder()))
        ADD_FAILURE() << missing.file << ":" << missing.line << ": " << missing.what;
}

class SlipsTest : public testing::Test {
protected:
    void SetUp() override { std::filesystem::copy(ContentFolder(), content, std::filesystem::copy_options::recursive); }
    // What is told of the tables after `from` became `to` in one of them.
    std::string ToldOf(const std::string& file, std::string_view from, std::string_view to) const {
        const std::string before = *ReadFile(content / "server" / file);
        EXPECT_NE(before.find(from), before.npos) << from;
        ChangeTable(content / "server", file, from, to);
        std::string told;
        try {
            for (const TableMistake& missing : FindMissingNames(Content(content / "server"), content))
                told += missing.file + ":" + std::to_string(missing.line) + ": " + missing.what + "\n";
        } catch (const TableError& error) {
            told = error.Message();
        }
        ReplaceFile(content / "server" / file, before);
        return told;
    }

    const TestFolder folder;
    const std::filesystem::path content = folder.path / "content";
};

// Whatever can't be read would keep players out, some of them weeks later. So nobody begins with it.
TEST_F(SlipsTest, ThatNobodyCanPlayByAreNamedWithFileLineAndField) {
    const struct {
        const char *file, *from, *to, *told;
    } cases[] = {
        {"configs/levels.json", R"("rewards": ")", R"("rewards": "STARS:4OO, )",
         "levels.json, line 2: levels[0].rewards: "},
        {"configs/levels.json", R"("level": 2)", R"("level": 1)", "levels.json, line 3: levels[1]: "},
        {"configs/quests.json", R"("reward": ")", R"("reward": "STARZ:4, )", "quests.json, line 2: quests[0].reward: "},
        {"configs/payments.json", R"("priceString": "CREDITS:8")", R"("priceString": "credits:8")", ".priceString: "},
        {"configs/payments.json", R"("cooldown": "ONCE")", R"("cooldown": "ONEC")", ".cooldown: "},
        {"configs/items.json", R"("TOOLS_1")", R"("TOOLS_1:99999999")", "items.json, line "},
        {"configs/items.json", R"("id": )", R"("id": 99999999999, "id": )",
         "items.json, line 2: ConfigsPush.items[0].id"},
        {"configs/parameters.json", R"("level.up.auto": "0")", R"("level.up.auto": "true")",
         "parameters.level.up.auto: "},
        {"rules/orders.json", R"("atOnce": 3)", R"("atOnce": 2147483647)", "orders.json, line 2: orders.atOnce: "},
        {"rules/orders.json", R"("complexity": 2)", R"("complexity": 7)", ".complexity: "},
        {"configs/parameters.json", R"("240")", R"("24.5")", "parameters.energy.restore.period: "},
        {"rules/newPlayer.json", R"("level": 1)", R"("level": 99)", "newPlayer.level: there is no such level"},
        {"rules/newPlayer.json", R"("TOOL)", R"("TOLL)", "newPlayer.board["},
        {"rules/shop.json", R"("prices": "CREDITS:15")", R"("prices": "CREDITS:15, CREDITS:2")", ".prices: "},
    };
    for (const auto& each : cases) {
        const std::string told = ToldOf(each.file, each.from, each.to);
        EXPECT_NE(told.find(each.told), told.npos) << each.to << " gives: " << told;
        EXPECT_TRUE(told.starts_with("the tables in ")) << told;
    }
}

TEST_F(SlipsTest, WhatIsMissingIsNamedWithItsLine) {
    std::filesystem::remove(content / "sprites/items/tools_4.svg");
    ChangeTable(content / "texts", "English/board.txt", "itemfamily.PAINT", "itemfamily.PANT");
    const struct {
        const char *file, *from, *to, *told;
    } cases[] = {
        {"configs/items.json", "{", "{", ": there is no picture sprites/items/tools_4.svg"},
        {"configs/items.json", "{", "{", R"(: there is no text "itemfamily.PAINT.name" in texts/English)"},
        {"configs/levels.json", R"("rewards")", R"("rewardz")",
         "levels.json:2: levels[0].rewardz: no table has such a field"},
        {"configs/fortuneWheelsConfig.json", R"("reward": ")", R"("reward": "STARS:1, )",
         "fortuneWheelsConfig.json:2: "},
        {"configs/parameters.json", R"(firstMarathonId": "1")", R"(firstMarathonId": "9")", "marathons.json has no 9"},
        {"rules/marathons.json", R"("forAd": true)", R"("paymentId": "hearthfold.marathon.step.1")",
         "marathons.json:8: another step is sold as hearthfold.marathon.step.1"},
        {"rules/events.json", R"("skinName": "fair")", R"("skinName": "ball")",
         "there is no picture sprites/ui/ball_banner.svg"},
        {"rules/events.json", R"("skinName": "fair")", R"("skinName": "ball")",
         "there is no picture sprites/ui/ball_points.svg"},
        {"configs/payments.json", "one.time.offer.coins", "one.time.offer.credits",
         "another payment is called hearthfold.one.time.offer.credits.1 too"},
    };
    for (const auto& each : cases) {
        const std::string told = ToldOf(each.file, each.from, each.to);
        EXPECT_NE(told.find(each.told), told.npos) << each.to << " gives: " << told;
    }
}

// What the game shows as the price or the reward is what the server takes or gives.
TEST_F(ContentTest, TextsMeanTheSameToServerAndGame) {
    EXPECT_EQ(content.Awards("credits:5, BP_EXP:3"),
              (std::vector<GenericAwardStructure>{{.assetKind = AssetKind::CREDITS, .count = 5},
                                                  {.assetKind = AssetKind::GameBoardEvent_BpExperience, .count = 3}}));
    const std::vector<GenericAwardStructure> ten{{.assetKind = AssetKind::CREDITS, .count = 10}};
    EXPECT_EQ(content.Prices("*CREDITS:10"), ten);
    EXPECT_EQ(content.Prices("CREDITS:*10"), ten);
    EXPECT_EQ(content.Prices("hearthfold.CREDITS_10_x2", "TrackA"), ten);
}

}  // namespace
}  // namespace hearth::server
