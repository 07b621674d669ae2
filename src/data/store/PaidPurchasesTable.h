#pragma once

#include <string>
#include <vector>

#include "data/store/StoredTable.h"

namespace hearth {

// What was paid for with real money and the server hasn't given yet.
struct PaidPurchaseRecord {
    std::string key, receipt;
    int boardId = 0;
    bool isRefused = false;  // such as the pass of an event that was over by then; the next purchase may use it
};
BOOST_DESCRIBE_STRUCT(PaidPurchaseRecord, (), (key, receipt, boardId, isRefused))

struct PaidPurchasesTableHeader {};
BOOST_DESCRIBE_STRUCT(PaidPurchasesTableHeader, (), ())

class PaidPurchasesTable : public StoredTableOf<PaidPurchasesTableHeader, PaidPurchaseRecord> {
public:
    PaidPurchasesTable() : StoredTableOf("paid_purchases.db") {}

    const std::vector<PaidPurchaseRecord>& All() const { return data_.body; }
    // False when its receipt is known.
    bool Add(PaidPurchaseRecord purchase);
    void Remove(const std::string& receipt);
    // False when that is known.
    bool MarkRefused(const std::string& receipt);
};

}  // namespace hearth
