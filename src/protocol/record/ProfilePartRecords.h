#pragma once

#include <cstdint>
#include <set>
#include <vector>

#include "engine/record/Record.h"
#include "protocol/record/AwardRecords.h"

// Parts of a player's profile that the game goes on holding by themselves.
namespace hearth {

enum class GameBoardType : std::int32_t { Main, Generic, BoardLess };
BOOST_DESCRIBE_ENUM(GameBoardType, Main, Generic, BoardLess)

enum class StageOutcome : std::int32_t { LastStage, Skip, Fail };
BOOST_DESCRIBE_ENUM(StageOutcome, LastStage, Skip, Fail)

// The values of BuffStateStructure::buffId.
enum class BuffKind : std::int32_t {
    Unknown = 0,
    SpeedUpRechargeEnergy = 6001,
    SuspendEnergyUse = 6002,
    DoublingEventCurrency = 6003,
    Bell = 6010,
    Bag = 6011,
    Battery = 6012
};
BOOST_DESCRIBE_ENUM(BuffKind, Unknown, SpeedUpRechargeEnergy, SuspendEnergyUse, DoublingEventCurrency, Bell, Bag,
                    Battery)

struct QuestParamsStructure {
    int id = 0;
    int requiredLevel = 0, requiredStars = 0;
    std::vector<GenericAwardStructure> reward;
};
BOOST_DESCRIBE_STRUCT(QuestParamsStructure, (), (id, requiredLevel, requiredStars, reward))

struct TutorialStageStructure {
    int stage = 0;
    std::set<StageOutcome> outcomes;
};
BOOST_DESCRIBE_STRUCT(TutorialStageStructure, (), (stage, outcomes))

// Whether the free and the paid award of a battle-pass level were taken.
struct BattlePassAwardStateStructure {
    int level = 0, free = 0, expensive = 0;
};
BOOST_DESCRIBE_STRUCT(BattlePassAwardStateStructure, (), (level, free, expensive))

struct BuffStateStructure {
    int buffId = 0;
    int activated = 0;
    int expired = 0;  // active while the server time is before it
};
BOOST_DESCRIBE_STRUCT(BuffStateStructure, (), (buffId, activated, expired))

}  // namespace hearth
