/*
 * Opens the instant energy offer on its card, and closes again when it is bought or runs out.
 */
#include "economy/screen/offers/InstantOfferPopup.h"

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "data/model/ServerClock.h"
#include "economy/rules/OfferService.h"
#include "economy/screen/offers/OfferCard.h"
#include "engine/content/ComponentType.h"

namespace hearth {

HEARTHFOLD_COMPONENT(InstantOfferPopup);

void InstantOfferPopup::Show() {
    const auto offer = GameRegister::Get<OfferService>().GetInstantEnergyOffer();
    const std::int64_t now = GameRegister::Get<ServerClock>().Now();
    // With an end at 1000 and an offset of 60, it opens up to 939 and no longer from 940 on.
    if (!offer || now >= offer->expiryTime - GameSettings::InstantOfferExpireOffset || IsAnimating()) return;
    const OfferCard::CardAction close{this, [this](OfferCard&) { Hide(); }};
    offerCard->Init(*offer, close, close);
    Open();
}

}  // namespace hearth
