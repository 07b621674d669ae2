/*
 * Implements the award record descriptions and merges awards of the same kind and item in a single
 * pass, keeping the order in which each first appears.
 */
#include "protocol/record/AwardRecords.h"

#include <algorithm>

#include "engine/record/ImplementRecord.h"

namespace hearth {

IMPLEMENT_RECORD(GenericAwardStructure)
IMPLEMENT_RECORD(AwardListStructure)

std::vector<GenericAwardStructure> MergeSameRewards(const std::vector<GenericAwardStructure>& awards) {
    std::vector<GenericAwardStructure> merged;
    for (const GenericAwardStructure& award : awards) {
        // itemUid and boardId are not compared, and those of the first award stay: 5 ENERGY on
        // board 1 and 3 ENERGY on board 2 become 8 ENERGY on board 1.
        const auto same = std::ranges::find_if(merged, [&](const GenericAwardStructure& other) {
            return other.assetKind == award.assetKind && other.itemId == award.itemId;
        });
        if (same == merged.end())
            merged.push_back(award);
        else
            same->count += award.count;
    }
    return merged;
}

}  // namespace hearth
