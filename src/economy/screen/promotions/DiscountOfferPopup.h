#pragma once

#include "economy/screen/promotions/IPromotion.h"
#include "economy/screen/promotions/ProductOfferPopup.h"

namespace hearth {

// What is sold for less until its time is over.
class DiscountOfferPopup : public ProductOfferPopup, public IPromotion {
    BOOST_DESCRIBE_CLASS(DiscountOfferPopup, (ProductOfferPopup), (), (), ())

public:
    bool IsOffered() const override;
    std::string ButtonText() const override;
    void Show() override;
};

}  // namespace hearth
