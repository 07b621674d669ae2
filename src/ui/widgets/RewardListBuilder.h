#pragma once

#include <vector>

#include "data/resources/ItemResource.h"

namespace hearth {

// What boxes and tooltips tell about an item: its family, what gives it, what it gives. Everything in the order in
// which the items are configured, each thing once.
namespace RewardListBuilder {

using Items = std::vector<Shared<const ItemResource>>;

// All tiers of its family, the lowest first.
const Items& GetFamilyChain(const ItemResource& item);
bool HasFamilyOrIsReward(const ItemResource& item);

// The ids of what a generator drops; nothing for others.
std::vector<int> GetProducedItemIds(const ItemResource& item);
// Whatever drops the item, or the first tier of its family. Boxes that the player can't come by any more don't count.
Items GetSourceItems(const ItemResource& item);
// What the award's item can hold.
std::vector<GenericAwardStructure> GetPossibleRewards(const GenericAwardStructure& award);

}  // namespace RewardListBuilder

}  // namespace hearth
