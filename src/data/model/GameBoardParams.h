#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <vector>

#include "data/model/GridItem.h"
#include "engine/record/Maybe.h"
#include "protocol/record/ProfilePartRecords.h"

namespace hearth {

struct GameBoardStructure;

// Names an event by its board.
struct EventBoardKey {
    int boardId = 0;
    GameBoardType type{};

    bool operator==(const EventBoardKey&) const = default;
};

// The board of an event, with the player's progress in that event.
struct GameBoardParams {
    // Throws FormatError for a record that lacks one of its two sets of ids.
    static Shared<GameBoardParams> FromRecord(const GameBoardStructure& record);
    GameBoardStructure ToRecord() const;

    int boardId = 0;
    GameBoardType type{};
    int finish = 0;  // server time
    int level = 0;
    int experience = 0;  // of the battle pass
    std::string skinName, titleKey;
    GridCells inbox, mergeGrid;
    Maybe<GridCells> bubbles;
    std::set<int> completedQuestIds;
    std::vector<QuestParamsStructure> unlockedQuestsParams;
    std::set<int> unlockedItemIds;
    Maybe<std::vector<BattlePassAwardStateStructure>> battlePassAwardStates;
    bool hasBattlePass = false;
    std::set<std::int16_t> tutorialStage;  // that the player has been through; only the server keeps them
};

}  // namespace hearth
