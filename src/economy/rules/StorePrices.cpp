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

std::string StorePrices::TextBefore(const PaymentResource& payment, int discount) {
    if (discount <= 0 || discount >= 100) return {};
    const double before = AmountOf(payment) / (1 - discount / 100.0);
    return Format("{0:0.#0}", std::nearbyint(before * 10) / 10);
}

}  // namespace hearth
