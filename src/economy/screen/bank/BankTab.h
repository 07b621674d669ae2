#pragma once

#include <boost/describe/enum.hpp>
#include <cstdint>

namespace hearth {

// The sections of the bank that somebody may ask for.
enum class BankTab : std::int32_t { Offers, DailyDeals, FlashSale, Bundles, Energy, Credits };
BOOST_DESCRIBE_ENUM(BankTab, Offers, DailyDeals, FlashSale, Bundles, Energy, Credits)

}  // namespace hearth
