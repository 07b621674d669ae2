#pragma once

#include <map>
#include <vector>

#include "data/resources/AwardText.h"
#include "engine/record/Shared.h"
#include "protocol/record/QuestConfigRecords.h"

namespace hearth {

class ItemTable;
struct QuestParamsStructure;

struct QuestResource : QuestConfigRecord {
    explicit QuestResource(QuestConfigRecord row);

    const std::vector<int>& UnlockQuestsId() const { return unlockQuestsId_; }

    int requireStars = 0;  // as the server asks them of this player, at first the row's
    int stages = 0;
    std::vector<QuestAward> rewards;

private:
    std::vector<int> unlockQuestsId_;
};

// By ascending id.
using QuestTable = std::map<int, Shared<QuestResource>>;

// Gives the quests the prices and rewards that hold for this player. Their level stays the configuration's.
void ApplyQuestParams(const std::vector<QuestParamsStructure>& params, QuestTable& quests, const ItemTable& items);

}  // namespace hearth
