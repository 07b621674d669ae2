#include "data/store/PaidPurchasesTable.h"

#include "engine/record/ImplementRecord.h"

namespace hearth {

IMPLEMENT_RECORD(PaidPurchaseRecord)
IMPLEMENT_RECORD(PaidPurchasesTableHeader)
IMPLEMENT_RECORD(PaidPurchasesTable::Data)

void PaidPurchasesTable::Add(PaidPurchaseRecord purchase) {
    data_.body.push_back(std::move(purchase));
    Save();
}

void PaidPurchasesTable::Remove(const std::string& receipt) {
    if (std::erase_if(data_.body, [&](const PaidPurchaseRecord& one) { return one.receipt == receipt; })) Save();
}

}  // namespace hearth
