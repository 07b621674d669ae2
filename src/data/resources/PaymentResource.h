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

// Something that is sold: for real money, for a currency or for watching an advertisement.
struct PaymentResource : PaymentConfigRecord {
    // Throws FormatError for a price in money that is no number.
    explicit PaymentResource(PaymentConfigRecord row);

    bool HasCashPrice() const { return defaultPrice > 0; }
    // "CREDITS:5, STARS" gives CREDITS -> "5" and STARS -> "1". Throws FormatError when a name comes twice.
    std::map<std::string, std::string> ParsePriceTable() const;

    // For texts of one entry, "CREDITS:5" and "CASH:4.99". Throw FormatError without a colon or a number.
    static int ParseIntAfterColon(std::string_view text);
    static double ParseDecimalAfterColon(std::string_view text);

    std::string paymentKey;  // "BubbleItemRedeem.ads"
    BankProductType paymentType{};
    double defaultPrice = 0;      // in money
    std::string cashPriceString;  // "4.99 $"
};

}  // namespace hearth
