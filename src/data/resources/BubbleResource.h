#pragma once

#include <algorithm>
#include <cstdint>

#include "protocol/record/ItemConfigRecords.h"

namespace hearth {

// A kind of bubble that may rise from a merge. Ids have 16 bits here.
struct BubbleResource : BubbleConfigRecord {
    explicit BubbleResource(BubbleConfigRecord row) : BubbleConfigRecord(std::move(row)) {
        id = static_cast<std::int16_t>(id);
    }

    // For an item of that level.
    float SpawnChance(int level) const {
        return static_cast<float>(initialSpawnChance + spawnChanceIncrease * std::max(0, level - initialItemLevel));
    }
};

}  // namespace hearth
