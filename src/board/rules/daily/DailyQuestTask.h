#pragma once

#include <string>
#include <vector>

#include "engine/record/Maybe.h"
#include "protocol/record/DailyTasks.h"

namespace hearth {

// One thing to do today, or the main one, which is done when all others are. The shop sells its reward for nothing.
struct DailyQuestTask {
    explicit DailyQuestTask(const ProductStructure& product)
        : productType(product.productType), awards(product.content), purchaseKey(product.PurchaseKey()) {
        if (IsDaily() && product.productRequirement) progress = *product.productRequirement;
        if (const auto variant = product.FirstVariant()) {
            expiryTime = variant->expiryTime;
            limit = variant->limit;
            quantity = variant->quantity;
        }
    }

    bool IsDaily() const { return IsDailyTask(productType); }
    bool IsComplete() const { return progress && progress->current >= progress->required; }
    bool IsClaimed() const { return quantity >= limit; }

    ProductType productType;
    int expiryTime = 0;                           // server time
    Maybe<ProductRequirementStructure> progress;  // counted on here; none for the main one
    std::vector<GenericAwardStructure> awards;
    std::string purchaseKey;
    int limit = 0, quantity = 0;
};

}  // namespace hearth
