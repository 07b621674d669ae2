#pragma once

#include <string>
#include <vector>

#include "data/store/StoredTable.h"

namespace hearth {

// What was paid for with real money and the server hasn't given yet.
struct PaidPurchaseRecord {
    std::string key, receipt;
    int boardId = 0;
};
BOOST_DESCRIBE_STRUCT(PaidPurchaseRecord, (), (key, receipt, boardId))

struct PaidPurchasesTableHeader {};
BOOST_DESCRIBE_STRUCT(PaidPurchasesTableHeader, (), ())

class PaidPurchasesTable : public StoredTableOf<PaidPurchasesTableHeader, PaidPurchaseRecord> {
public:
    PaidPurchasesTable() : StoredTableOf("paid_purchases.db") {}

    const std::vector<PaidPurchaseRecord>& All() const { return data_.body; }
    void Add(PaidPurchaseRecord purchase);
    void Remove(const std::string& receipt);
};

}  // namespace hearth
