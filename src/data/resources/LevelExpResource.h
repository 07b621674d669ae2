#pragma once

#include "protocol/record/QuestConfigRecords.h"
#include "protocol/record/TableTexts.h"

namespace hearth {

// What it takes to complete a player level, and what that gives.
struct LevelExpResource : LevelConfigRecord {
    explicit LevelExpResource(LevelConfigRecord row)
        : LevelConfigRecord(std::move(row)), awards(ParseAwardList(rewards)) {}

    std::vector<QuestAward> awards;
};

}  // namespace hearth
