/*
 * Implements the record descriptions of the shop messages. The profile header is included because
 * ShopMessages.h only forward-declares ProfileStructure; the catalogue records already come with
 * that header.
 */
#include "protocol/message/ShopMessages.h"

#include "engine/record/ImplementRecord.h"
#include "protocol/record/ProfileRecords.h"

namespace hearth {

IMPLEMENT_RECORD(ProductsCatalogRequest)
IMPLEMENT_RECORD(ProductsCatalogResponse)
IMPLEMENT_RECORD(ProductsCatalogPush)
IMPLEMENT_RECORD(PurchaseRequest)
IMPLEMENT_RECORD(PurchaseResponse)
IMPLEMENT_RECORD(ProductShownRequest)
IMPLEMENT_RECORD(RefreshCatalogRequest)
IMPLEMENT_RECORD(RefreshCatalogResponse)
IMPLEMENT_RECORD(GetInstantOfferInfoRequest)
IMPLEMENT_RECORD(GetInstantOfferInfoResponse)
IMPLEMENT_RECORD(GiftMarathonRequest)
IMPLEMENT_RECORD(GiftMarathonResponse)
IMPLEMENT_RECORD(GiftMarathonStepRequest)
IMPLEMENT_RECORD(GiftMarathonStepResponse)

}  // namespace hearth
