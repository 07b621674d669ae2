#pragma once

#include <string>

#include "data/resources/PaymentResource.h"

namespace hearth {

// What things cost in real money: what the store says once it knows them, until then what the game's tables have.
namespace StorePrices {

std::string TextOf(const PaymentResource& payment);
// What it would cost without a discount of so many percent, written like its price. Empty when there is none, or when
// it leaves nothing to pay.
std::string TextBefore(const PaymentResource& payment, int discount);
std::string TextBefore(int price, int discount);  // in a currency of the game: whole ones

}  // namespace StorePrices

}  // namespace hearth
