#pragma once

#include <compare>
#include <vector>

#include "data/resources/QuestResource.h"

namespace hearth {

// One step of the story: from a quest to one that it unlocks. From a quest to itself means that quest alone.
struct QuestEdge {
    int from = 0, to = 0;
    auto operator<=>(const QuestEdge&) const = default;
};

// Finds the ways through the story that begin at the first quest of a range and pass all others in their order, and
// answers their steps, each once. Nothing when a quest is unknown or can't be reached.
std::vector<QuestEdge> FindQuestPaths(const std::vector<int>& range, const QuestTable& quests);

}  // namespace hearth
