#pragma once

#include <vector>

#include "protocol/record/AwardRecords.h"
#include "ui/widgets/CommonRewardCell.h"

namespace hearth {

// What the cards of bundles and offers have in common.

// The awards in their order; those for which there is no cell aren't seen.
void ShowAwards(const std::vector<Ref<CommonRewardCell>>& cells, const std::vector<GenericAwardStructure>& awards);
// "20%" on the badge that the first text lies on, and in the second one what it costs otherwise: neither when `before`
// is empty.
void ShowDiscount(int discount, const std::string& before, Text& percent, Text& oldPrice);

}  // namespace hearth
