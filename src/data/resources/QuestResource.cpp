#include "data/resources/QuestResource.h"

#include "data/resources/ItemTable.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "protocol/record/ProfilePartRecords.h"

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

void ApplyQuestParams(const std::vector<QuestParamsStructure>& params, QuestTable& quests, const ItemTable& items) {
    for (const QuestParamsStructure& entry : params) {
        const auto found = quests.find(entry.id);
        if (found == quests.end()) continue;
        QuestResource& quest = *found->second;
        quest.requireStars = entry.requiredStars;
        quest.rewards.clear();
        for (const GenericAwardStructure& award : entry.reward) {
            const ItemTable::Item& item = items.Get(award.itemId);
            const bool hasKey = award.assetKind == AssetKind::ITEM && item;
            quest.rewards.push_back({award.assetKind, award.itemId, hasKey ? item->Key() : "", award.count});
        }
    }
}

}  // namespace hearth
