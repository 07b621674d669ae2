/*
 * Shows a button while its limited offer runs and opens the window that belongs to it. kind
 * chooses the service in Offer and the window in OnClick, so a new kind has to be added in both.
 * Refresh decides whether it is seen, from Init and after a profile update.
 */
#include "economy/screen/promotions/LimitedOfferButton.h"

#include "core/GameRegister.h"
#include "data/sync/Session.h"
#include "economy/rules/promotions/LimitedOffers.h"
#include "economy/screen/promotions/CountDown.h"
#include "economy/screen/promotions/DiscountOfferPopup.h"
#include "economy/screen/promotions/HalloweenPopup.h"
#include "engine/content/ComponentType.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Text.h"
#include "ui/helpers/UiUtils.h"
#include "ui/popups/Windows.h"

namespace hearth {

HEARTHFOLD_COMPONENT(LimitedOfferButton);

const LimitedOffer& LimitedOfferButton::Offer() const {
    if (kind == LimitedOfferKind::Season) return GameRegister::Get<HalloweenEventService>();
    // Any kind but Season ends up here.
    return GameRegister::Get<DiscountOfferService>();
}

void LimitedOfferButton::Init() {
    GameRegister::Get<Session>().ProfileUpdated.AddOnce(this, &LimitedOfferButton::OnProfileUpdated);
    Refresh();
}

void LimitedOfferButton::Refresh() {
    // Switches the parent, so what surrounds the button comes and goes with it.
    UiUtils::SetParentActive(this, Offer().IsRunning());
}

void LimitedOfferButton::OnEnabled() {
    StartRoutine(CountDown(timer, Offer(), {this, &LimitedOfferButton::Refresh}, 60));
}

void LimitedOfferButton::OnClick() {
    Sounds::Get().Play("Click");
    if (kind == LimitedOfferKind::Season)
        Windows::Find<HalloweenPopup>()->Show();
    else
        Windows::Find<DiscountOfferPopup>()->Show();
}

}  // namespace hearth
