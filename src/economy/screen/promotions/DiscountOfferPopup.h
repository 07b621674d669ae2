#pragma once

#include "economy/screen/promotions/ProductOfferPopup.h"

namespace hearth {

// What is sold for less until its time is over.
class DiscountOfferPopup : public ProductOfferPopup {
    BOOST_DESCRIBE_CLASS(DiscountOfferPopup, (ProductOfferPopup), (), (), ())

public:
    void Show();
};

}  // namespace hearth
