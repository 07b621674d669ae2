#pragma once

#include "protocol/message/ShopMessages.h"
#include "server/core/Session.h"

namespace hearth::server {

// Of what came along with a purchase; "" for what didn't.
std::string Parameter(const PurchaseRequest& request, PurchaseParamKey key);

// Takes the price, in the one way of paying that was chosen.
void Charge(Session& session, const PurchaseRequest& request, AssetKind kind, int count);

// A row of configs/payments.json. Most give things; some do something to an item on the board, the piggy bank, the
// wheel or an event.
void BuyPayment(Session& session, const PurchaseRequest& request, const PaymentConfigRecord& payment,
                PurchaseResponse& response);

}  // namespace hearth::server
