/*
 * Gives prices as text and as numbers, asking the store by payment key first and falling back on
 * the payment's own fields.
 */
#include "economy/rules/StorePrices.h"

#include <cmath>

#include "engine/base/Text.h"
#include "engine/system/outside/OutsideServices.h"

namespace hearth {

std::string StorePrices::TextOf(const PaymentResource& payment) {
    const auto price = OutsideServices::Get().store->PriceOf(payment.paymentKey);
    return price ? price->text : payment.cashPriceString;
}

double StorePrices::AmountOf(const PaymentResource& payment) {
    const auto price = OutsideServices::Get().store->PriceOf(payment.paymentKey);
    return price ? price->amount : payment.defaultPrice;
}

std::string StorePrices::TextBefore(double price, int discount) {
    if (discount <= 0 || discount >= 100 || price <= 0) return {};
    // Undoes the discount and rounds to tenths: 4.99 at 50 percent off was 9.98, which becomes 10.
    return Format("{0:0.#0}", std::nearbyint(price / (1 - discount / 100.0) * 10) / 10);
}

std::string StorePrices::TextBefore(int price, int discount) {
    if (discount <= 0 || discount >= 100) return {};
    // 75 at 25 percent off was 75 / 0.75, so 100.
    return std::to_string(std::lround(price / (1 - discount / 100.0)));
}

}  // namespace hearth
