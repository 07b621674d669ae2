/*
 * Shows the discounted product with a countdown that hides the window at the end. The button is
 * offered only while the discount runs and the player is online.
 */
#include "economy/screen/promotions/DiscountOfferPopup.h"

#include "core/GameRegister.h"
#include "core/time/DurationFormatter.h"
#include "economy/rules/promotions/LimitedOffers.h"
#include "economy/screen/promotions/CountDown.h"
#include "engine/content/ComponentType.h"
#include "engine/ui/Text.h"
#include "ui/hud/OnlineCheck.h"

namespace hearth {

HEARTHFOLD_COMPONENT(DiscountOfferPopup);

namespace {

const DiscountOfferService& Discount() {
    return GameRegister::Get<DiscountOfferService>();
}

}  // namespace

bool DiscountOfferPopup::IsOffered() const {
    return Discount().IsRunning() && OnlineCheck::IsOnline();
}

std::string DiscountOfferPopup::ButtonText() const {
    const std::int64_t left = Discount().GetRemaining();
    // With 60 seconds left no seconds are asked for, with 59 they are.
    return DurationFormatter::FormatUnits(left, {.showSeconds = left < 60});
}

void DiscountOfferPopup::Show() {
    // The countdown starts only if the product could be shown.
    if (Discount().IsRunning() && ShowProduct(Discount().Offer()->paymentKey, "4x"))
        StartRoutine(CountDown(timerText, Discount(), {this, &DiscountOfferPopup::Hide}));
}

}  // namespace hearth
