#pragma once

#include <algorithm>
#include <optional>

#include "protocol/record/CatalogRecords.h"
#include "protocol/record/SyncRecords.h"

namespace hearth {

// What there can be to do on a day. The shop sells the reward for nothing as a product of this type, whose name is also
// that of the text.
struct DailyTaskKind {
    ProductType type{};
    // Game and server count each of these. What is no action on a board they count themselves, by other signs.
    std::optional<MergeActionType> action;
};

inline constexpr DailyTaskKind DailyTaskKinds[] = {
    {ProductType::DailyQuest_CompleteTasks, std::nullopt},
    {ProductType::DailyQuest_MergeItems, MergeActionType::Merge},
    {ProductType::DailyQuest_SpentCredits, std::nullopt},
};

constexpr bool IsDailyTask(ProductType type) {
    return std::ranges::find(DailyTaskKinds, type, &DailyTaskKind::type) != std::end(DailyTaskKinds);
}

}  // namespace hearth
