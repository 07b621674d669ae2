/*
 * Fills a shop card from one offer and turns a tap into a purchase. Init keeps a copy of the
 * offer, on which the price, the countdown and the purchase all draw later. Both the price shown
 * and the way of buying hang on one test: a price of its own in something other than CASH goes
 * through the catalog, anything else through the payment found under purchaseKey.
 */
#include "economy/screen/offers/OfferCard.h"

#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "core/time/DurationFormatter.h"
#include "data/model/ServerClock.h"
#include "data/resources/ResourceManager.h"
#include "economy/rules/BuyAfterVideo.h"
#include "economy/rules/OfferService.h"
#include "economy/rules/PaymentController.h"
#include "economy/screen/StorePrices.h"
#include "economy/screen/bank/BankMenu.h"
#include "economy/screen/bank/cells/AwardCells.h"
#include "engine/content/ComponentType.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/helpers/SpriteStore.h"
#include "ui/popups/Windows.h"
#include "ui/prices/PriceTag.h"

namespace hearth {

HEARTHFOLD_COMPONENT(OfferCard);

void OfferCard::Init(const OfferData& offer, CardAction onBuy, CardAction onExpired) {
    offer_ = offer;
    onBuy_ = std::move(onBuy);
    onExpired_ = std::move(onExpired);
    // One set of cells gets the rewards and the other an empty list. With three large cells, three
    // rewards go to the large ones, and a fourth sends all of them to the small ones.
    const bool isFew = offer.content.size() <= rewardCellsLarge.size();
    ShowAwards(rewardCellsLarge, isFew ? offer.content : std::vector<GenericAwardStructure>());
    ShowAwards(rewardCells, isFew ? std::vector<GenericAwardStructure>() : offer.content);
    if (back) back->SetSprite(SpriteStore::GetSprite(offer.iconKey));
    titleText->SetText(LocalizedText::Localize(offer.nameKey));
    timer->Object().Parent()->SetActive(offer.HasEnd());
    ShowPrice();
}

void OfferCard::ShowPrice() {
    const Shared<PriceStructure> own = GameRegister::Get<OfferService>().PriceOf(offer_);
    if (own && own->assetKind != AssetKind::CASH) {
        price->Show(own->assetKind, own->count);
        return ShowDiscount(offer_.priceDiscount, StorePrices::TextBefore(own->count, offer_.priceDiscount), *discount,
                            *oldPrice);
    }
    const auto payment = GameRegister::Get<ResourceManager>().GetPayment(offer_.purchaseKey);
    price->ShowText(payment ? StorePrices::TextOf(*payment) : LocalizedText::Localize("loading"));
    ShowDiscount(offer_.priceDiscount, payment ? StorePrices::TextBefore(*payment, offer_.priceDiscount) : "",
                 *discount, *oldPrice);
}

void OfferCard::BuyFromCatalog(const Shared<const ProductStructure>& product, AssetKind kind) {
    PurchaseOrder order{.product = product, .priceKind = kind};
    if (kind != AssetKind::ADVERTISING)
        return GameRegister::Get<PaymentController>().BuyProduct(std::move(order), nullptr, true);
    // The first variant names the placement of the video. Void is replaced, so the order doesn't
    // go out without one.
    order.placement = product->FirstVariant()->adPlacement;
    if (order.placement == AdPlacementKind::Void) order.placement = AdPlacementKind::DefaultRewardedVideo;
    BuyAfterVideo(std::move(order), nullptr, true);
}

void OfferCard::OnLateFrame() {
    // Worked out anew from the server clock in each frame, so no counter of its own can drift. At
    // exactly zero the offer already counts as over.
    const std::int64_t left = offer_.expiryTime - GameRegister::Get<ServerClock>().Now();
    timer->SetText(DurationFormatter::FormatCountdown(left));
    if (left <= 0) onExpired_.CallIfAlive(*this);
}

void OfferCard::OnBuyClick() {
    Sounds::Get().Play("Click");
    // Called before the purchase starts, so it tells of the tap and not of a purchase that went
    // through.
    onBuy_.CallIfAlive(*this);
    OfferService& offers = GameRegister::Get<OfferService>();
    offers.PostponeReminder();
    const Shared<PriceStructure> own = offers.PriceOf(offer_);
    // The same test as in ShowPrice: if the two differed, the card would charge something else
    // than it shows.
    if (own && own->assetKind != AssetKind::CASH) return BuyFromCatalog(offers.ProductOf(offer_), own->assetKind);
    if (const auto payment = GameRegister::Get<ResourceManager>().GetPayment(offer_.purchaseKey))
        Windows::Find<BankMenu>()->buyProduct(payment, LocalizedText::Localize(offer_.nameKey));
}

}  // namespace hearth
