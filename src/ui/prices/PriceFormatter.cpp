/*
 * Turns prices into text and short product texts into awards. DetectPriceCulture looks for the
 * table row that reproduces a store's own text exactly and remembers it in LearntCulture; from
 * then on FormatPrice writes other prices by the same row. Before that, FormatPrice falls back on
 * the device's language, which decides the decimal sign alone. Apart from this, SplitParams cuts a
 * product text into parts, on which ParsePaymentParams and GetFirstItem build.
 */
#include "ui/prices/PriceFormatter.h"

#include <algorithm>
#include <cmath>

#include "core/GameRegister.h"
#include "data/resources/ItemResource.h"
#include "data/resources/ResourceManager.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/record/Enum.h"
#include "engine/system/Device.h"

namespace hearth {

namespace {

// How a country writes money: "1 234,50 ₽".
struct PriceCulture {
    std::string_view language;  // that is spoken there, as the device names it
    std::string_view before, after;
    std::string_view thousands, decimals;
    // Only 0 makes a difference: Write then rounds to whole units, and with any other value it
    // writes two decimals.
    int decimalCount = 2;
};

// Of two that write alike the first one is found; nobody could tell the difference.
constexpr PriceCulture Cultures[] = {
    {"English", "$", "", ",", "."},      {"English", "£", "", ",", "."},        {"English", "₹", "", ",", "."},
    {"Russian", "", " ₽", " ", ","},     {"Belarusian", "", " Br", " ", ","},   {"Kazakh", "", " ₸", " ", ","},
    {"Ukrainian", "", " ₴", " ", ","},   {"German", "", " €", ".", ","},        {"French", "", " €", " ", ","},
    {"Dutch", "€ ", "", ".", ","},       {"English", "€", "", ",", "."},        {"Polish", "", " zł", " ", ","},
    {"Czech", "", " Kč", " ", ","},      {"Hungarian", "", " Ft", " ", ",", 0}, {"Romanian", "", " RON", ".", ","},
    {"Bulgarian", "", " лв.", " ", ","}, {"Swedish", "", " kr", " ", ","},      {"Danish", "", " kr.", ".", ","},
    {"Norwegian", "kr ", "", " ", ","},  {"German", "CHF ", "", "’", "."},      {"Turkish", "₺", "", ".", ","},
    {"Hebrew", "", " ₪", ",", "."},      {"Portuguese", "R$ ", "", ".", ","},   {"Chinese", "¥", "", ",", "."},
    {"Chinese", "NT$", "", ",", "."},    {"Chinese", "HK$", "", ",", "."},      {"Japanese", "¥", "", ",", ".", 0},
    {"Japanese", "￥", "", ",", ".", 0}, {"Korean", "₩", "", ",", ".", 0},      {"Indonesian", "Rp ", "", ".", ",", 0},
    {"Thai", "฿", "", ",", "."},         {"Vietnamese", "", " ₫", ".", ",", 0},
};

// One for the whole run.
struct LearntCulture {
    // Points into the constant table Cultures, so nobody has to free it and it stays valid. Null
    // until a price text was recognised.
    const PriceCulture* culture = nullptr;
};

// Writes the number plainly first, then puts the culture's signs around and into it. 1234.5 by the
// first Russian row: plain is "1234.50" and point is 4; before the digit at i = 1 three digits
// remain, so the thousands sign goes there, which gives "1 234,50 ₽".
std::string Write(const PriceCulture& culture, double price) {
    // Without its sign, because the minus has to stand before the currency: -5 by the first row
    // becomes "-$5.00".
    const std::string plain = Format(culture.decimalCount == 0 ? "{0:0}" : "{0:0.00}", std::abs(price));
    // With no decimals there is no point to find; the end of the text takes its place, so the loop
    // copies every digit and the fraction is left out.
    const std::size_t point = std::min(plain.find('.'), plain.size());
    std::string text(price < 0 ? "-" : "");
    text += culture.before;
    for (std::size_t i = 0; i < point; ++i) {
        if (i > 0 && (point - i) % 3 == 0) text += culture.thousands;
        text += plain[i];
    }
    if (point < plain.size()) text += std::string(culture.decimals) + plain.substr(point + 1);
    return text + std::string(culture.after);
}

}  // namespace

void PriceFormatter::DetectPriceCulture(double price, std::string_view priceText) {
    if (priceText.empty()) return;
    // Stores may put no-break spaces between the digits and the currency, while the table is
    // compared with plain ones.
    const std::string wanted = Replace(priceText, "\u00A0", " ");
    // The whole text has to match, currency and decimals included. 4.99 with "4,99 €" passes over
    // the English rows and stops at the first German one.
    const auto found = std::find_if(std::begin(Cultures), std::end(Cultures),
                                    [&](const PriceCulture& culture) { return Write(culture, price) == wanted; });
    // When no row fits, what an earlier price taught stays in force.
    if (found != std::end(Cultures)) GameRegister::Get<LearntCulture>().culture = found;
}

std::string PriceFormatter::FormatPrice(double price) {
    if (const PriceCulture* learnt = GameRegister::Get<LearntCulture>().culture) return Write(*learnt, price);
    return FormatNumber(price, Device::Get().SystemLanguage());
}

std::string PriceFormatter::FormatNumber(double price, std::string_view language) {
    // Thousands aren't grouped here: 1234.5 in German becomes "1234,50".
    const std::string plain = Format("{0:0.00}", price);
    // A prefix is enough, so a longer name such as "ChineseSimplified" finds the Chinese rows.
    // Where a language has several rows the first decides: German takes the comma of the euro row,
    // not the point of the CHF row.
    const auto own = std::find_if(std::begin(Cultures), std::end(Cultures),
                                  [&](const PriceCulture& culture) { return language.starts_with(culture.language); });
    return own == std::end(Cultures) ? plain : Replace(plain, ".", own->decimals);
}

std::string_view PriceFormatter::GetCurrencyIconName(BankProductType type) {
    switch (type) {
        case BankProductType::CREDITS:
            return "credits_03";
        case BankProductType::COINS:
            return "coins_03";
        case BankProductType::ENERGY:
            return "energy";
        default:
            return "unknownCurrency";
    }
}

std::vector<std::string> PriceFormatter::SplitParams(std::string_view text) {
    std::string packed(text);
    // Blanks vanish inside a part too, not just around the commas, so a key can't contain any.
    std::erase_if(packed, [](char c) { return c == ' ' || c == '\n'; });
    std::vector<std::string> parts;
    for (const std::string_view part : Split(packed, ','))
        if (!part.empty()) parts.emplace_back(part);
    return parts;
}

std::vector<GenericAwardStructure> PriceFormatter::ParsePaymentParams(std::string_view text) {
    std::vector<GenericAwardStructure> awards;
    for (const std::string& part : SplitParams(text)) {
        // Without a colon the whole part is the name and the value stays empty, which makes the
        // count 1 below.
        const std::size_t colon = std::min(part.find(':'), part.size());
        const std::string_view name = Trim(std::string_view(part).substr(0, colon));
        const std::string_view value = colon < part.size() ? Trim(std::string_view(part).substr(colon + 1)) : "";
        const std::optional<AssetKind> kind = ParseEnum<AssetKind>(name);
        // "ENERGY:50" is complete after this line, with count 50 and no item. The item id stays -1
        // unless an item is found below.
        GenericAwardStructure award{
            .assetKind = kind.value_or(AssetKind::FREE), .count = ParseInt(value).value_or(1), .itemId = -1};
        // Two ways to name an item: "LOOT_BOX:sack_1" has its key behind the colon, "mug_2:3"
        // before it, with 3 as the count. A name that is a currency never gets here, so an item
        // with such a key couldn't be reached by it.
        if (!kind || kind == AssetKind::LOOT_BOX) {
            const std::string_view key = kind ? value : name;
            if (const auto& item = GameRegister::Get<ResourceManager>().GetItemByKey(key)) {
                award.assetKind = AssetKind::ITEM;
                award.itemId = item->id;
            } else {
                // The unknown part still yields an award, so the result has one entry for each
                // part, in the same order.
                award.assetKind = AssetKind::FREE;
                LogError("Unknown payment type " + std::string(key) + "! cannot extract payment params properly");
            }
        }
        awards.push_back(award);
    }
    return awards;
}

Shared<const ItemResource> PriceFormatter::GetFirstItem(std::string_view text) {
    const std::vector<std::string> parts = SplitParams(text);
    if (parts.empty()) return nullptr;
    // Just the piece before the colon: "mug_2:3" looks for "mug_2". Without a colon substr takes
    // the whole part.
    const std::string key = parts[0].substr(0, parts[0].find(':'));
    Shared<const ItemResource> item = GameRegister::Get<ResourceManager>().GetItemByKey(key);
    if (!item) LogError("Unknown ItemResource: " + key + "! cannot extract ItemResource from payment params properly");
    return item;
}

}  // namespace hearth
