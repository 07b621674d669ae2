#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "data/resources/PaymentResource.h"
#include "engine/record/Shared.h"
#include "protocol/record/AwardRecords.h"

namespace hearth {

struct ItemResource;

// Real money as the store of the player's country writes it, and the short texts in which products say what they give.
namespace PriceFormatter {

// Learns from one price of the store, as a number and as its text, how that country writes prices. A text that is
// written in no known way teaches nothing. For each product when the store's list has come.
void DetectPriceCulture(double price, std::string_view priceText);
// Until something was learnt: two decimals and no currency.
std::string FormatPrice(double price);
// So, with the decimal sign of a language.
std::string FormatNumber(double price, std::string_view language);

// The sprite.
std::string_view GetCurrencyIconName(BankProductType type);

// "ENERGY:50, LOOT_BOX:sack_1, mug_2:3" in its parts, without blanks.
std::vector<std::string> SplitParams(std::string_view text);
// What they give: a currency, or an item by its key. An unknown one becomes FREE, with an error line.
std::vector<GenericAwardStructure> ParsePaymentParams(std::string_view text);
// The item that the first part names; none, with an error line, when there is no such item.
Shared<const ItemResource> GetFirstItem(std::string_view text);

}  // namespace PriceFormatter

}  // namespace hearth
