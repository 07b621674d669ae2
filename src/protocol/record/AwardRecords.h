#pragma once

#include <cstdint>
#include <vector>

#include "engine/record/Record.h"

// What is given, paid and counted everywhere: so many of this kind.
namespace hearth {

enum class AssetKind : std::int32_t {
    FREE = 0,
    CREDITS = 1,
    STARS = 2,
    ENERGY = 3,
    EXPERIENCE = 4,
    ITEM = 5,
    GRID_ITEM = 6,
    ADVERTISING = 9,
    REFRESH_FLASH_SALE = 11,
    OFFERWALL_CREDITS = 12,
    FREE_FOR_DONATER = 14,
    BUBBLE_ITEM_REDEEM = 15,
    GENERATOR_SPEED_UP = 16,
    CASH = 18,
    GameBoardEvent_BpExperience = 19,
    GameBoardEvent_Level = 20,
    GameBoardEvent_BattlePass = 21,
    ADS_VIEWS = 22,
    LOOT_BOX = 23,
    BENCH_SPEED_UP = 24,
    REFRESH_BOOSTERS_STORE_SECTION = 27,
    SKIN = 28,
    APPLY_SKIN = 29,
    EVENT_CURRENCY = 30,
    ACTIVATE_BUFF = 31,
    FACTORY_ENERGY_USE = 32,
    FACTORY_EXTRA_ITEMS = 33,
    FACTORY_TIER_OF_DROP = 34,
    UNLOCK_CHOICE_BOX = 35,
    PIGGY_BANK_CREDITS = 36,
    REDEEM_PIGGY_BANK = 37,
    STEP_UP_MARATHON = 38
};
BOOST_DESCRIBE_ENUM(AssetKind, FREE, CREDITS, STARS, ENERGY, EXPERIENCE, ITEM, GRID_ITEM, ADVERTISING,
                    REFRESH_FLASH_SALE, OFFERWALL_CREDITS, FREE_FOR_DONATER, BUBBLE_ITEM_REDEEM, GENERATOR_SPEED_UP,
                    CASH, GameBoardEvent_BpExperience, GameBoardEvent_Level, GameBoardEvent_BattlePass, ADS_VIEWS,
                    LOOT_BOX, BENCH_SPEED_UP, REFRESH_BOOSTERS_STORE_SECTION, SKIN, APPLY_SKIN, EVENT_CURRENCY,
                    ACTIVATE_BUFF, FACTORY_ENERGY_USE, FACTORY_EXTRA_ITEMS, FACTORY_TIER_OF_DROP, UNLOCK_CHOICE_BOX,
                    PIGGY_BANK_CREDITS, REDEEM_PIGGY_BANK, STEP_UP_MARATHON)

// One award, price or change of a balance.
struct GenericAwardStructure {
    AssetKind assetKind{};
    int count = 0;
    int itemId = 0;   // of item kinds, else 0
    int itemUid = 0;  // the item on a board that it concerns, else 0
    int boardId = 0;

    bool operator==(const GenericAwardStructure&) const = default;
};
BOOST_DESCRIBE_STRUCT(GenericAwardStructure, (), (assetKind, count, itemId, itemUid, boardId))

struct AwardListStructure {
    std::vector<GenericAwardStructure> array;
};
BOOST_DESCRIBE_STRUCT(AwardListStructure, (), (array))

// One award for each kind and item, with all its counts together.
std::vector<GenericAwardStructure> MergeSameRewards(const std::vector<GenericAwardStructure>& awards);

}  // namespace hearth
