/*
 * Builds an offer from a shop product: the JSON in its meta text is read first, then the first
 * variant, if there is one, overwrites what is sold, its key and its end.
 */
#include "data/resources/OfferData.h"

#include "engine/record/ImplementRecord.h"
#include "engine/record/Json.h"

namespace hearth {

IMPLEMENT_RECORD(OfferData)

OfferData OfferData::FromProduct(const ProductStructure& product) {
    OfferData offer = product.meta.empty() ? OfferData() : FromJson<OfferData>(product.meta);
    if (const auto variant = product.FirstVariant()) {
        offer.content = product.content;
        offer.productName = variant->productName;
        offer.purchaseKey = variant->purchaseKey;
        offer.expiryTime = variant->expiryTime;
        offer.key = offer.productName + "_" + offer.purchaseKey;
    }
    return offer;
}

}  // namespace hearth
