#pragma once

#include "ui/popups/PopupWindow.h"

namespace hearth {

class OfferCard;

// An offer that the server makes when the player has no energy left. Somebody from the village brings it.
class InstantOfferPopup : public PopupWindow {
    BOOST_DESCRIBE_CLASS(InstantOfferPopup, (PopupWindow), (offerCard, Hide), (), ())

public:
    Ref<OfferCard> offerCard;

    // Nothing happens without an offer, or when its time is nearly over.
    void Show();
    void Hide() { Close(); }

protected:
    void OnBack() override { Hide(); }
};

}  // namespace hearth
