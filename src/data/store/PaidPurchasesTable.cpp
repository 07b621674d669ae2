/*
 * Keeps purchases until they are removed, with the receipt as the key: no two have the same. The
 * table is saved only when something has changed.
 */
#include "data/store/PaidPurchasesTable.h"

#include <algorithm>

#include "engine/record/ImplementRecord.h"

namespace hearth {

IMPLEMENT_RECORD(PaidPurchaseRecord)
IMPLEMENT_RECORD(PaidPurchasesTableHeader)
IMPLEMENT_RECORD(PaidPurchasesTable::Data)

bool PaidPurchasesTable::Add(PaidPurchaseRecord purchase) {
    // A purchase reported twice is stored once, and the first one keeps its board and its refusal.
    if (std::ranges::count(data_.body, purchase.receipt, &PaidPurchaseRecord::receipt) > 0) return false;
    data_.body.push_back(std::move(purchase));
    Save();
    return true;
}

void PaidPurchasesTable::Remove(const std::string& receipt) {
    // An unknown receipt erases nothing, and nothing is saved.
    if (std::erase_if(data_.body, [&](const PaidPurchaseRecord& one) { return one.receipt == receipt; })) Save();
}

bool PaidPurchasesTable::MarkRefused(const std::string& receipt) {
    const auto paid = std::ranges::find(data_.body, receipt, &PaidPurchaseRecord::receipt);
    if (paid == data_.body.end() || paid->isRefused) return false;
    paid->isRefused = true;
    Save();
    return true;
}

}  // namespace hearth
