/*
 * Puts each award that it is given into a pooled cell, inside the container from the base class.
 */
#include "events/screen/race/ChestRewardsTooltip.h"

#include "engine/content/ComponentType.h"
#include "ui/widgets/CommonRewardCell.h"

namespace hearth {

HEARTHFOLD_COMPONENT(ChestRewardsTooltip);

void ChestRewardsTooltip::AddRewardCell(const GenericAwardStructure& reward) {
    cellsPool->Get<CommonRewardCell>(true, cellsContainer.Get()).Init(reward);
}

}  // namespace hearth
