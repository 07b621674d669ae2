#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

#include "protocol/record/ShopConfigRecords.h"

namespace hearth {

enum class BankProductType : std::int32_t {
    UNDEFINED,
    CREDITS,
    COINS,
    ENERGY,
    SPECIAL_PACK,
    DAILY_DEALS,
    FLASH_SALE,
    BOX,
    PREMIUM_SUBSCRIPTION,
    COINS_ADS,
    DISCOUNT_OFFER,
    FORTUNE_WHEEL,
    CREDITS_ADS,
    BUNDLE
};
BOOST_DESCRIBE_ENUM(BankProductType, UNDEFINED, CREDITS, COINS, ENERGY, SPECIAL_PACK, DAILY_DEALS, FLASH_SALE, BOX,
                    PREMIUM_SUBSCRIPTION, COINS_ADS, DISCOUNT_OFFER, FORTUNE_WHEEL, CREDITS_ADS, BUNDLE)

// The shelf of the shop on which it lies.
enum class ProductCategory : std::int32_t { NONE, CURRENCY, COIN, CHEST, PROMO };
BOOST_DESCRIBE_ENUM(ProductCategory, NONE, CURRENCY, COIN, CHEST, PROMO)

enum class ProductLabel : std::int32_t { None, OnlyOnce };
BOOST_DESCRIBE_ENUM(ProductLabel, None, OnlyOnce)

// What an entry of a price can ask for.
enum class PaymentKind : std::int32_t {
    NONE = 0,
    ADVERTISING = 1,
    ADS_PER_DAY = 2,
    GOLD_CHEST_KEY = 3,
    EPIC_CHEST_KEY = 4,
    CREDITS = 7
};
BOOST_DESCRIBE_ENUM(PaymentKind, NONE, ADVERTISING, ADS_PER_DAY, GOLD_CHEST_KEY, EPIC_CHEST_KEY, CREDITS)

// Something that is sold: for real money, for a currency or for watching an advertisement.
struct PaymentResource : PaymentConfigRecord {
    explicit PaymentResource(PaymentConfigRecord row);
    // Reads the texts anew, after one of them was changed. Throws FormatError for a price in money that is no number,
    // and for a category that is none.
    void Initialise();

    bool HasCashPrice() const { return defaultPrice > 0; }
    // How much of a kind it costs, by the kind's name: 0 when that is no part of the price, or no whole number.
    int AmountOf(std::string_view kind) const;
    // "CREDITS:5, STARS" gives CREDITS -> "5" and STARS -> "1". Throws FormatError when a name comes twice.
    std::map<std::string, std::string> ParsePriceTable() const;

    // For texts of one entry, "CREDITS:5" and "CASH:4.99". Throw FormatError without a colon or a number.
    static int ParseIntAfterColon(std::string_view text);
    static double ParseDecimalAfterColon(std::string_view text);

    std::string paymentKey;                 // "BubbleItemRedeem.ads"
    std::string productType, productLabel;  // the rows of the configuration leave them open
    BankProductType paymentType{};
    ProductCategory bankProductType{};
    ProductLabel label{};
    double defaultPrice = 0;      // in money
    std::string cashPriceString;  // "4.99 $"
};

}  // namespace hearth
