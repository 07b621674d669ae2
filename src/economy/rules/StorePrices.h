#pragma once

#include <string>

#include "data/resources/PaymentResource.h"

namespace hearth {

// What things cost in real money: what the store says once it knows them, until then what the game's tables have.
namespace StorePrices {

std::string TextOf(const PaymentResource& payment);
double AmountOf(const PaymentResource& payment);
// What it would cost without a discount of so many percent. Empty when there is none, or when it leaves nothing to pay.
std::string TextBefore(const PaymentResource& payment, int discount);

}  // namespace StorePrices

}  // namespace hearth
