/*
 * Finds out from a booster's family what the booster does.
 */
#include "data/resources/BoosterItemResource.h"

#include "engine/base/Text.h"
#include "engine/record/Enum.h"

namespace hearth {

void BoosterItemResource::Initialise(const ItemTable& items) {
    ItemResource::Initialise(items);
    // "TIER_UP_BOOSTER" becomes "TIERUP", which matches TierUp because case doesn't count.
    const std::string name = Replace(Replace(family, "BOOSTER", ""), "_", "");
    type = ParseEnum<BoosterAction>(name, Letters::AnyCase).value_or(BoosterAction::Split);
}

}  // namespace hearth
