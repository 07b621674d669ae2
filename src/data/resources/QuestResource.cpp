/*
 * Builds a quest from its row, reading its rewards and the ids of the quests it unlocks; an id
 * that is no number is logged and skipped, and the others still count.
 */
#include "data/resources/QuestResource.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace hearth {

QuestResource::QuestResource(QuestConfigRecord row)
    : QuestConfigRecord(std::move(row)), requireStars(requiredStars), rewards(ParseAwardList(reward)) {
    for (const std::string_view piece : Split(unlockQuests, ',')) {
        if (Trim(piece).empty()) continue;
        if (const auto quest = ParseInt(piece))
            unlockQuestsId_.push_back(*quest);
        else
            LogWarning("Quest " + std::to_string(id) + " can't unlock \"" + std::string(piece) + "\"");
    }
}

}  // namespace hearth
