/*
 * Damages copies of the content tables in one spot at a time and checks that loading them names
 * this spot, then checks how texts for awards and prices are read. The first test copies the
 * tables once; each case swaps a piece of text, builds a Content, keeps the message of the
 * TableError and puts the file back. The second test works on the tables themselves and changes
 * nothing.
 */
#include "server/core/Content.h"

#include <gtest/gtest.h>

#include "server/core/TablePlaces.h"
#include "tests/engine/system/TestFolder.h"
#include "tests/server/TestTables.h"

// Whether the shipped tables are right is looked at by tools/check-content, which is run with the tests.
namespace hearth::server {
namespace {

// Whatever can't be read would keep players out, some of them weeks later. So nobody begins with it.
TEST(Tables, ThatNobodyCanPlayByAreNamedWithFileLineAndField) {
    // The last column is only a part of the message. Some cases are slips within one field: "4OO"
    // has letters for zeros, and 99999999999 doesn't fit into 32 bits. Others read well and are
    // still refused, because a number is out of range or another table has no such level, family
    // or board. The line numbers are those of the tables, so a row added above one of these spots
    // moves them.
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
        {"configs/items.json", "TIER_UP_BOOSTER, ADD", "TIER_UPP_BOOSTER, ADD", "no family \"TIER_UPP_BOOSTER\""},
        {"configs/quests.json", R"("1003, 1004")", R"("1003, 1104")", "quests.json, line 3: quests[1]: there is no "},
        {"configs/dialogs.json", R"("nextId": 1)", R"("nextId": 91)", "there is no line 91"},
        {"configs/familyCollections.json", "PAINT", "PANT", "there is no family \"PANT\", did you mean \"PAINT\"?"},
        {"configs/gameBoardConfigs.json", R"({"level": 3,)", R"({"level": 5,)", "this should be level 3"},
        {"configs/giftMarathons.json", R"("garden")", R"("gardn")", "has no \"gardn\", did you mean \"garden\"?"},
        {"configs/giftMarathons.json", "Level:6", "Levl:6", ".unlockTrigger: "},
        {"configs/parameters.json", R"(firstMarathonId": "1")", R"(firstMarathonId": "9")", "marathons.json has no 9"},
        {"configs/payments.json", "CASH:3.99", "STARS:5", ".priceString: hearthfold.bundle.1 is sold for money alone"},
        {"configs/payments.json", "CASH:4.99", "STARS:5", ".priceString: hearthfold.currency.credits.2 is sold"},
        {"configs/payments.json", "CASH:1.99", "STARS:5", "piggyBank.paymentId: hearthfold.piggy.bank.1 is sold"},
        {"rules/events.json", R"("boardId": 1,)", R"("boardId": 7,)", "gameBoardConfigs.json has no board 7"},
        {"rules/events.json", R"(["", "", "", "", "", "", ""],)", "", "events[1].board: a board has 9 rows, not 8"},
        {"rules/events.json", R"("type": 1,)", "", "an event with a board has type 1"},
        {"rules/piggyBank.json", "piggy.bank.1", "pigy.bank.1", "did you mean \"hearthfold.piggy.bank.1\"?"},
    };
    const TestFolder folder;
    const std::filesystem::path tables = CopyTables(folder.path / "tables");
    for (const auto& each : cases) {
        const std::string before = *ReadFile(tables / each.file);
        // When a table has been edited and no longer holds the text, the case would prove nothing,
        // so the test stops and shows what it looked for.
        ASSERT_NE(before.find(each.from), before.npos) << each.from;
        ChangeTable(tables, each.file, each.from, each.to);
        // Stays empty when the tables load without complaint. None of the expected parts is empty,
        // so that fails as well.
        std::string told;
        try {
            Content content(tables);
        } catch (const TableError& error) {
            told = error.Message();
        }
        EXPECT_NE(told.find(each.told), told.npos) << each.to << " gives: " << told;
        // Without this the next case might be told of the damage from this one.
        ReplaceFile(tables / each.file, before);
    }
}

// What the game shows as the price or the reward is what the server takes or gives.
TEST(Tables, TextsMeanTheSameToServerAndGame) {
    const Content content(ContentFolder() / "server");
    // Small letters will do in awards, while the first test has a priceString refused for them.
    // BP_EXP is the short name of the points of an event.
    EXPECT_EQ(content.Awards("credits:5, BP_EXP:3"),
              (std::vector<GenericAwardStructure>{{.assetKind = AssetKind::CREDITS, .count = 5},
                                                  {.assetKind = AssetKind::GameBoardEvent_BpExperience, .count = 3}}));
    // Three ways to write the same price: a star before the name, a star before the number, and a
    // product's name that contains both. The _x2 at its end doubles nothing, so it is 10 and not
    // 20.
    const std::vector<GenericAwardStructure> ten{{.assetKind = AssetKind::CREDITS, .count = 10}};
    EXPECT_EQ(content.Prices("*CREDITS:10"), ten);
    EXPECT_EQ(content.Prices("CREDITS:*10"), ten);
    EXPECT_EQ(content.Prices("hearthfold.CREDITS_10_x2", "TrackA"), ten);
}

}  // namespace
}  // namespace hearth::server
