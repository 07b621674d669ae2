#pragma once

#include "economy/screen/promotions/ProductOfferPopup.h"

namespace hearth {

// Stars or crystals for half the price, each once a week at most. Whoever doesn't want them is asked once more.
class OneTimeOfferPopup : public ProductOfferPopup {
    BOOST_DESCRIBE_CLASS(OneTimeOfferPopup, (ProductOfferPopup), (ShowCoinsOffer, ShowCreditsOffer), (), ())

public:
    void ShowCoinsOffer();
    void ShowCreditsOffer();
    void Hide() override;

private:
    void ShowOnceAWeek(const std::string& paymentKey, const char* preference);
};

}  // namespace hearth
