/*
 * Takes a pooled cell into the container for each award and fills it; the inherited Show returns
 * the earlier cells first.
 */
#include "ui/widgets/DailyTooltip.h"

#include "engine/content/ComponentType.h"
#include "ui/widgets/TooltipItem.h"

namespace hearth {

HEARTHFOLD_COMPONENT(DailyTooltip);

TooltipItem& DailyTooltip::AddCell(const GenericAwardStructure& reward) {
    TooltipItem& cell = cellsPool->Get<TooltipItem>(true, cellsContainer.Get());
    cell.Set(reward);
    return cell;
}

}  // namespace hearth
