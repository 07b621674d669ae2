/*
 * Declares the push that carries the game's configuration: an update type, a version, named
 * parameters and one table for each kind of row. The tables hold their rows by value, so the
 * record headers are included here and not just forward-declared. The Boost.Describe list at the
 * end names the fields for code that walks the message.
 */
#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "engine/record/Maybe.h"
#include "engine/record/Record.h"
#include "protocol/message/GameMessage.h"
#include "protocol/record/ItemConfigRecords.h"
#include "protocol/record/QuestConfigRecords.h"
#include "protocol/record/ShopConfigRecords.h"
#include "protocol/record/StoryConfigRecords.h"

namespace hearth {

// How a running game takes a new configuration: quietly, or by asking for a restart.
enum class ConfigUpdateType : std::int32_t { INITIAL, TRIVIAL, SOFT, FORCED };
// The values count up from 0 by position, so a new one put in the middle would shift those after
// it.
BOOST_DESCRIBE_ENUM(ConfigUpdateType, INITIAL, TRIVIAL, SOFT, FORCED)

// All that a designer sets. A table that is none leaves the one before in force.
struct ConfigsPush : ServerPush {
    // A table can be there and have no rows, which is not the same as none.
    template <class Row>
    using Table = Maybe<std::vector<Row>>;

    // The braces make it INITIAL, the value 0, until it is set.
    ConfigUpdateType type{};
    std::string configVersion;
    // A map and not a Table: each name occurs once.
    Maybe<std::map<std::string, std::string>> parameters;
    Table<ItemConfigRecord> items;
    Table<SkinConfigRecord> skins;
    Table<QuestConfigRecord> quests;
    Table<PaymentConfigRecord> payments;
    Table<LevelConfigRecord> levels;
    Table<InventorySlotPriceRecord> inventorySlotsPrice;
    Table<FortuneWheelSectorRecord> fortuneWheelsConfig;
    Table<ScreenplayActRecord> screenplayActs;
    Table<CharacterRangeRecord> rangeOfQuests;
    Table<DiaryConfigRecord> diaryRecords;
    Table<BubbleConfigRecord> bubles;  // so spelt by the protocol
    Table<FamilyAwardConfigRecord> familyAwards;
    Table<BenchRecipeConfigRecord> benchRecipes;
    Table<BuffConfigRecord> buffs;
    Table<DialogConfigRecord> dialogs;
    Table<PersonConfigRecord> persons;
    Table<FamilyCollectionConfigRecord> familyCollections;
    Table<GiftMarathonConfigRecord> giftMarathons;
    Table<GameBoardConfigRecord> gameBoardConfigs;
};
// A field missing from this list compiles without complaint but stays unseen by code that goes
// through the description. The inherited id is reached through the base.
BOOST_DESCRIBE_STRUCT(ConfigsPush, (ServerPush),
                      (type, configVersion, parameters, items, skins, quests, payments, levels, inventorySlotsPrice,
                       fortuneWheelsConfig, screenplayActs, rangeOfQuests, diaryRecords, bubles, familyAwards,
                       benchRecipes, buffs, dialogs, persons, familyCollections, giftMarathons, gameBoardConfigs))

}  // namespace hearth
