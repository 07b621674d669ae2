#pragma once

#include <string>

#include "data/resources/PaymentResource.h"

namespace hearth {

// What things cost in real money: what the store says once it knows them, until then what the game's tables have.
namespace StorePrices {

std::string TextOf(const PaymentResource& payment);
double AmountOf(const PaymentResource& payment);
// What costs so much would cost without a discount of so many percent. Empty when there is none, or when it leaves
// nothing to pay.
std::string TextBefore(double price, int discount);
std::string TextBefore(int price, int discount);  // in a currency of the game: whole ones

}  // namespace StorePrices

}  // namespace hearth
