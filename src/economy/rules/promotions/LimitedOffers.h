#pragma once

#include <cstdint>
#include <string>

#include "engine/record/Maybe.h"

// What there is for a while only, with a button that counts down.
namespace hearth {

class LimitedOffer {
public:
    virtual ~LimitedOffer() = default;
    // Seconds; 0 without one.
    virtual std::int64_t GetRemaining() const = 0;
    virtual bool IsRunning() const { return GetRemaining() > 0; }
};

// A season, as the configuration switches it on.
class HalloweenEventService : public LimitedOffer {
public:
    std::int64_t GetRemaining() const override;
    bool IsRunning() const override;
};

// A product that is sold for less until then: the one of the catalogue's offers whose payment is a DISCOUNT_OFFER.
struct DiscountOffer {
    std::string paymentKey;
    std::int64_t expireTime = 0;  // server time
};
class DiscountOfferService : public LimitedOffer {
public:
    void SetDiscountOffer(DiscountOffer offer) { offer_ = std::move(offer); }
    void ClearDiscountOffer() { offer_.reset(); }
    const Maybe<DiscountOffer>& Offer() const { return offer_; }

    std::int64_t GetRemaining() const override;

private:
    Maybe<DiscountOffer> offer_;
};

}  // namespace hearth
