/*
 * Turns the texts of a payment row into typed values and a price in money. Initialise derives all
 * of these afresh, so a text can be changed and the method run again. Other prices stay text and
 * are parsed at each call of AmountOf.
 */
#include "data/resources/PaymentResource.h"

#include "engine/base/Error.h"
#include "engine/base/Text.h"
#include "engine/record/Enum.h"
#include "protocol/record/TableTexts.h"

namespace hearth {

namespace {

// Gives the trimmed text between the first colon and the next, or the end: "CASH:4.99" and
// "CASH:4.99:x" both give "4.99".
std::string_view AfterColon(std::string_view text) {
    const std::size_t colon = text.find(':');
    if (colon == text.npos) throw FormatError("no colon in \"" + std::string(text) + "\"");
    text.remove_prefix(colon + 1);
    return Trim(text.substr(0, text.find(':')));
}

}  // namespace

PaymentResource::PaymentResource(PaymentConfigRecord row)
    : PaymentConfigRecord(std::move(row)), paymentKey(namePayment + "." + codePayment) {
    Initialise();
}

void PaymentResource::Initialise() {
    // An unknown type or label falls back to a default, whereas an unknown category throws unless
    // it is blank.
    paymentType = ParseEnum<BankProductType>(paymentTypeKey).value_or(BankProductType::UNDEFINED);
    // Must come before the test for the prefix, or "*CASH:4.99" wouldn't count as cash.
    std::erase(priceString, '*');
    const bool isCash = priceString.starts_with("CASH:");
    defaultPrice = isCash ? ParseDecimalAfterColon(priceString) : 0;
    // Taken from the text, not the number, so that "4.90" keeps its last zero.
    cashPriceString = isCash ? std::string(AfterColon(priceString)) + " $" : "";

    const auto category = ParseEnum<ProductCategory>(Trim(productType));
    if (!category && !Trim(productType).empty())
        throw FormatError(paymentKey + ": there is no category \"" + productType + "\"");
    bankProductType = category.value_or(ProductCategory::NONE);
    label = ParseEnum<ProductLabel>(Trim(productLabel)).value_or(ProductLabel::None);
}

int PaymentResource::AmountOf(std::string_view kind) const {
    const std::map<std::string, std::string> prices = ParsePriceTable();
    const auto price = prices.find(std::string(kind));
    return price == prices.end() ? 0 : ParseInt(price->second).value_or(0);
}

std::map<std::string, std::string> PaymentResource::ParsePriceTable() const {
    const auto prices = ParsePrice(priceString, cooldown);
    return {prices.begin(), prices.end()};
}

int PaymentResource::ParseIntAfterColon(std::string_view text) {
    if (const auto number = ParseInt(AfterColon(text))) return *number;
    throw FormatError("no whole number after the colon in \"" + std::string(text) + "\"");
}

double PaymentResource::ParseDecimalAfterColon(std::string_view text) {
    if (const auto number = ParseDouble(AfterColon(text))) return *number;
    throw FormatError("no number after the colon in \"" + std::string(text) + "\"");
}

}  // namespace hearth
