#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

#include "data/resources/ItemTable.h"
#include "protocol/record/ItemConfigRecords.h"

namespace hearth {

// What a bench makes of what is put into it.
struct BenchRecipeResource : BenchRecipeConfigRecord {
    // Ids have 16 bits here. Throws FormatError for a text that names an unknown item.
    BenchRecipeResource(BenchRecipeConfigRecord row, const ItemTable& items)
        : BenchRecipeConfigRecord(std::move(row)),
          requireItems(items.ParseItemList(requireItemsStr, ItemTable::Counts::Kept)),
          resultItems(items.ParseItemList(resultItemsStr)) {
        id = static_cast<std::int16_t>(id);
    }

    bool Requires(int itemId) const {
        return std::ranges::find(requireItems, itemId, &GenericAwardStructure::itemId) != requireItems.end();
    }

    std::vector<GenericAwardStructure> requireItems;  // with counts
    std::vector<GenericAwardStructure> resultItems;   // one by one
};

}  // namespace hearth
