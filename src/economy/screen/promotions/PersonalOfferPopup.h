#pragma once

#include "economy/rules/promotions/LimitedOffers.h"
#include "economy/screen/promotions/ProductOfferPopup.h"

namespace hearth {

// An offer for one player: the window of the offer of the week, shown whenever code asks for it. With an end it has a
// clock, and is higher.
class PersonalOfferPopup : public ProductOfferPopup {
    BOOST_DESCRIBE_CLASS(PersonalOfferPopup, (ProductOfferPopup), (Timer, PopupBackground, ItemBackground, BuyButton),
                         (), ())

public:
    Ref<SceneObject> Timer;
    Ref<RectTransform> PopupBackground, ItemBackground, BuyButton;

    // Until `end`, by the server's clock; without one it is soon.
    void ShowCoinsOffer(bool withTimer, std::int64_t end = 0);
    void ShowCreditsOffer(bool withTimer, std::int64_t end = 0);

private:
    struct Deadline : LimitedOffer {
        std::int64_t end = 0;
        std::int64_t GetRemaining() const override;
    };
    void Show(const std::string& paymentKey, bool withTimer, std::int64_t end);

    Deadline deadline_;
};

}  // namespace hearth
