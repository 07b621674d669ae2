/*
 * Declares the messages for fetching and refreshing the catalogue, buying from it, reporting what
 * was shown, and taking the steps of the gift marathon. A purchase names its product by type and
 * key and says what is paid; the response brings the awards together with a profile and a
 * catalogue. The catalogue also comes by itself, in a response or a push. It is held through
 * Shared and can be null.
 */
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/record/Maybe.h"
#include "engine/record/Record.h"
#include "protocol/message/GameMessage.h"
#include "protocol/record/CatalogRecords.h"

// The catalogue, what is bought from it, and the gift marathon.
namespace hearth {

// Held through Shared only, so this header does without their definitions.
struct GiftMarathonStructure;
struct ProfileStructure;

struct ProductsCatalogRequest : GameRequest {};
// There are no fields to list, but the base still has to be named, or the inherited fields would
// be missing from the description.
BOOST_DESCRIBE_STRUCT(ProductsCatalogRequest, (GameRequest), ())

struct ProductsCatalogResponse : GameResponse {
    Shared<ProductsCatalogStructure> productsCatalog;
};
BOOST_DESCRIBE_STRUCT(ProductsCatalogResponse, (GameResponse), (productsCatalog))

struct ProductsCatalogPush : ServerPush {
    Shared<ProductsCatalogStructure> productsCatalog;
};
BOOST_DESCRIBE_STRUCT(ProductsCatalogPush, (ServerPush), (productsCatalog))

struct PurchaseRequest : GameRequest {
    // Void is 0 and so also the default: a product type that was not set looks like a payment of
    // the configuration.
    ProductType productType{};  // Void for a payment of the configuration
    std::string purchaseKey;
    // The default is FREE, but amount starts at 0, so even a free purchase has to set amount to 1.
    AssetKind withdrawKind{};
    int amount = 0;                  // 1 for what is free
    std::string clientLocalTime;     // "yyyy-MM-dd HH:mm:ss"
    Maybe<std::string> extraParams;  // the receipt of what was paid for with real money
    int boardId = 0;
    // Both sides are text, so numbers are written out, as in {"itemUid": "57"}.
    Maybe<std::map<std::string, std::string>> purchaseParams;  // by the names of PurchaseParamKey
};
BOOST_DESCRIBE_STRUCT(PurchaseRequest, (GameRequest),
                      (productType, purchaseKey, withdrawKind, amount, clientLocalTime, extraParams, boardId,
                       purchaseParams))

struct PurchaseResponse : GameResponse {
    std::string purchaseKey;
    std::vector<GenericAwardStructure> awards;
    // Unlike in the request, this is a plain map: it can be empty but not absent.
    std::map<std::string, std::string> purchaseParams;
    int serverTime = 0;
    Shared<ProfileStructure> profileStructure;
    Shared<ProductsCatalogStructure> productsCatalog;
};
BOOST_DESCRIBE_STRUCT(PurchaseResponse, (GameResponse),
                      (purchaseKey, awards, purchaseParams, serverTime, profileStructure, productsCatalog))

struct ProductShownRequest : GameRequest {
    // MessageTypes() has no response for this request. Values left unset read as real ones:
    // section Default, type Void and referer Shop.
    CatalogSectionId sectionId{};
    ProductType productType{};
    std::string purchaseKey, productName;
    ProductReferer referer{};
};
BOOST_DESCRIBE_STRUCT(ProductShownRequest, (GameRequest), (sectionId, productType, purchaseKey, productName, referer))

struct RefreshCatalogRequest : GameRequest {
    std::string reason;
};
BOOST_DESCRIBE_STRUCT(RefreshCatalogRequest, (GameRequest), (reason))

// Has failed also when only `success` says so.
struct RefreshCatalogResponse : GameResponse {
    // Starts as false, so a newly made response counts as failed until it is filled in.
    bool success = false;
    Shared<ProductsCatalogStructure> productsCatalogStructure;
};
BOOST_DESCRIBE_STRUCT(RefreshCatalogResponse, (GameResponse), (success, productsCatalogStructure))

struct GetInstantOfferInfoRequest : GameRequest {
    std::string offerGroup;
};
BOOST_DESCRIBE_STRUCT(GetInstantOfferInfoRequest, (GameRequest), (offerGroup))

struct GetInstantOfferInfoResponse : GameResponse {
    int availableDate = 0;  // server time
};
BOOST_DESCRIBE_STRUCT(GetInstantOfferInfoResponse, (GameResponse), (availableDate))

struct GiftMarathonRequest : GameRequest {};
BOOST_DESCRIBE_STRUCT(GiftMarathonRequest, (GameRequest), ())

struct GiftMarathonResponse : GameResponse {
    // Both parts can be null, each by itself.
    Shared<GiftMarathonStructure> giftMarathonStructure;
    Shared<ProductsCatalogStructure> productsCatalogStructure;
};
BOOST_DESCRIBE_STRUCT(GiftMarathonResponse, (GameResponse), (giftMarathonStructure, productsCatalogStructure))

struct GiftMarathonStepRequest : GameRequest {
    int step = 0;
};
BOOST_DESCRIBE_STRUCT(GiftMarathonStepRequest, (GameRequest), (step))

struct GiftMarathonStepResponse : GameResponse {
    // A step brings back the marathon only, while GiftMarathonResponse has a catalogue as well.
    Shared<GiftMarathonStructure> giftMarathonStructure;
};
BOOST_DESCRIBE_STRUCT(GiftMarathonStepResponse, (GameResponse), (giftMarathonStructure))

}  // namespace hearth
