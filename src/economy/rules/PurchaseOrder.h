#pragma once

#include <map>
#include <string>

#include "data/resources/PaymentResource.h"
#include "engine/base/Callback.h"
#include "engine/record/Shared.h"
#include "protocol/message/ShopMessages.h"
#include "protocol/record/CatalogRecords.h"

namespace hearth {

// What somebody wants to buy, how it is paid, and whom to tell.
struct PurchaseOrder {
    // One of the two: something from the catalogue, or a payment of the configuration.
    Shared<const ProductStructure> product;
    Shared<const PaymentResource> resource;
    std::string key = {};  // of the product's variant; the first one's when it is empty
    AssetKind priceKind{};
    // For which video it is given, when it is paid by watching one.
    AdPlacementKind placement = AdPlacementKind::Void;
    int boardId = 0;  // of a payment's item or award; a product knows its own
    int amount = 0;   // for a payment whose price depends on where it is asked
    // By the names of PurchaseParamKey. Without any a product tells how often it was bought.
    std::map<std::string, std::string> parameters = {};
    // Whoever asks shows what was bought, and lets it fly to the counters. Else they show it at once.
    bool showsAwards = false;

    // One of the two is called, once. By then the server's answer has been applied to everything.
    Callback<void(const PurchaseResponse&)> onSuccess = nullptr;
    Callback<void(ServerResultCode)> onError = nullptr;
};

}  // namespace hearth
