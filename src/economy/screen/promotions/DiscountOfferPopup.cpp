#include "economy/screen/promotions/DiscountOfferPopup.h"

#include "core/GameRegister.h"
#include "economy/rules/promotions/LimitedOffers.h"
#include "economy/screen/promotions/CountDown.h"
#include "engine/content/ComponentType.h"
#include "engine/ui/Text.h"

namespace hearth {

HEARTHFOLD_COMPONENT(DiscountOfferPopup);

void DiscountOfferPopup::Show() {
    const DiscountOfferService& service = GameRegister::Get<DiscountOfferService>();
    if (service.IsRunning() && ShowProduct(service.Offer()->paymentKey, "4x"))
        StartRoutine(CountDown(timerText, service, {this, &DiscountOfferPopup::Hide}));
}

}  // namespace hearth
