#pragma once

#include "economy/rules/PurchaseOrder.h"

namespace hearth {

// Lets the player watch a video for the order's placement, and then buys with it, as PaymentController::BuyProduct
// does. `onDone` is told in any case whether it was bought.
void BuyAfterVideo(PurchaseOrder order, Callback<void(bool)> onDone = nullptr, bool showsAward = false);

}  // namespace hearth
