#pragma once

#include <limits>
#include <string>
#include <vector>

#include "protocol/record/CatalogRecords.h"

namespace hearth {

// An offer made to this player alone.
struct OfferData {
    // How it looks is in the product's meta text, what it gives and costs in its first variant. Throws FormatError for
    // a meta text that is no such record.
    static OfferData FromProduct(const ProductStructure& product);

    std::string key;
    std::string productName, purchaseKey;
    std::vector<GenericAwardStructure> content;
    int expiryTime = 0;  // server time; the last there is for one that stays until it is bought
    bool HasEnd() const { return expiryTime < std::numeric_limits<int>::max(); }
    bool showOnLogin = false;
    bool fresh = false;     // to be shown once by itself
    int priceDiscount = 0;  // percent
    std::string iconKey, nameKey;
};
BOOST_DESCRIBE_STRUCT(OfferData, (),
                      (key, productName, purchaseKey, content, expiryTime, showOnLogin, fresh, priceDiscount, iconKey,
                       nameKey))

}  // namespace hearth
