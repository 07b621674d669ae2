#pragma once

#include <cstdint>
#include <string>

#include "engine/record/Record.h"

namespace hearth {

enum class OfferContentType : std::int32_t { MIXED = 0, CREDITS = 1, ENERGY = 3 };
BOOST_DESCRIBE_ENUM(OfferContentType, MIXED, CREDITS, ENERGY)

// An offer as designers plan it: what it gives, for how much less, and how long it rests afterwards.
struct OfferResource {
    int id = 0;
    std::string name;
    int segmentId = 0;      // of the players whom it is for
    std::string paymentId;  // what is paid for it
    OfferContentType contentType{};
    double priceDiscount = 0;
    double duration = 0, purchaseCooldown = 0, expirationCooldown = 0;
    std::string awardStr, compensationParams, comment;
};
BOOST_DESCRIBE_STRUCT(OfferResource, (),
                      (id, name, segmentId, paymentId, contentType, priceDiscount, duration, purchaseCooldown,
                       expirationCooldown, awardStr, compensationParams, comment))

}  // namespace hearth
