#pragma once

#include <map>
#include <vector>

#include "engine/record/Shared.h"
#include "protocol/record/QuestConfigRecords.h"
#include "protocol/record/TableTexts.h"

namespace hearth {

// What stars are paid for: a repair of the home, or a step of an event.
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

}  // namespace hearth
