/*
 * Writes prices in real money and what they were before a discount. Both go through Ask, which
 * hands the store's answer on to PriceFormatter, so that FormatPrice can write other amounts in
 * the same manner. Without an answer WriteOwn uses the game's localized pattern.
 */
#include "economy/screen/StorePrices.h"

#include <cmath>

#include "core/LocalizedText.h"
#include "engine/system/Localization.h"
#include "engine/system/outside/OutsideServices.h"
#include "ui/prices/PriceFormatter.h"

namespace hearth {

namespace {

// What the store says teaches how this country writes prices.
std::optional<StoreGateway::Price> Ask(const PaymentResource& payment) {
    const auto price = OutsideServices::Get().store->PriceOf(payment.paymentKey);
    if (price) PriceFormatter::DetectPriceCulture(price->amount, price->text);
    return price;
}

// "$0.99"
std::string WriteOwn(double price) {
    return LocalizedText::Localize("CashPrice", PriceFormatter::FormatNumber(price, Localization::Get().Current()));
}

}  // namespace

std::string StorePrices::TextOf(const PaymentResource& payment) {
    if (const auto price = Ask(payment)) return price->text;
    // A payment without a cash price gives an empty text instead of a price of zero.
    return payment.HasCashPrice() ? WriteOwn(payment.defaultPrice) : "";
}

std::string StorePrices::TextBefore(const PaymentResource& payment, int discount) {
    const auto price = Ask(payment);
    const double now = price ? price->amount : payment.defaultPrice;
    if (discount <= 0 || discount >= 100 || now <= 0) return {};
    // Rounded to tenths: 2.99 at 40 percent off was about 4.983, which becomes 5.
    const double before = std::nearbyint(now / (1 - discount / 100.0) * 10) / 10;
    return price ? PriceFormatter::FormatPrice(before) : WriteOwn(before);
}

std::string StorePrices::TextBefore(int price, int discount) {
    if (discount <= 0 || discount >= 100) return {};
    return std::to_string(std::lround(price / (1 - discount / 100.0)));
}

}  // namespace hearth
