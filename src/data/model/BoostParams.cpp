/*
 * Counts boosts down without going below 0 and merges those of two items.
 */
#include "data/model/BoostParams.h"

#include <algorithm>

namespace hearth {

void BoostParams::UseNoEnergy() {
    if (noEnergyUseItems > 0) --noEnergyUseItems;
}

void BoostParams::UseHigherTier() {
    if (higherTierItems > 0) --higherTierItems;
    // An increment without drops left means nothing, so it goes with the last one.
    if (higherTierItems <= 0) tierIncrement = 0;
}

BoostParams BoostParams::Merge(BoostParams a, BoostParams b) {
    // Otherwise a spent increment could win: {0, 3} and {2, 1} must give 2 drops at +1, not +3.
    if (a.higherTierItems <= 0) a.tierIncrement = 0;
    if (b.higherTierItems <= 0) b.tierIncrement = 0;
    return {std::max(a.higherTierItems, b.higherTierItems), std::max(a.tierIncrement, b.tierIncrement),
            std::max(a.noEnergyUseItems, b.noEnergyUseItems), std::max(a.extraItems, b.extraItems)};
}

}  // namespace hearth
