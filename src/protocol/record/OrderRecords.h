#pragma once

#include <cstdint>
#include <vector>

#include "engine/record/Record.h"
#include "protocol/record/AwardRecords.h"

// The orders under the board.
namespace hearth {

enum class TaskComplexity : std::int32_t { SupEasy, Easy, Medium, Hard, SupHard, UltraHard, ImpHard };
BOOST_DESCRIBE_ENUM(TaskComplexity, SupEasy, Easy, Medium, Hard, SupHard, UltraHard, ImpHard)

struct QuestTaskStructure {
    int id = 0;
    TaskComplexity complexity{};
    std::vector<int> requiredItems;  // item ids, one for each item to hand in
    std::vector<GenericAwardStructure> awards;
};
BOOST_DESCRIBE_STRUCT(QuestTaskStructure, (), (id, complexity, requiredItems, awards))

struct QuestTasksStructure {
    bool startTrack = false;
    std::vector<QuestTaskStructure> activeTasks;
};
BOOST_DESCRIBE_STRUCT(QuestTasksStructure, (), (startTrack, activeTasks))

}  // namespace hearth
