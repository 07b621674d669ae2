/*
 * Lays out a cell for each product of the flash sale and lets the player restock it for crystals
 * or a video. AddCells keeps the section's restock product in refresh_, and from it come both the
 * look of the two buttons and the orders they place. Only the way by crystals has a lock in time,
 * unseenUntil_.
 */
#include "economy/screen/bank/sections/FlashSaleSection.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "economy/rules/BuyAfterVideo.h"
#include "economy/rules/PaymentController.h"
#include "economy/screen/bank/cells/CatalogCells.h"
#include "engine/base/Clock.h"
#include "engine/content/ComponentType.h"
#include "engine/ui/Pointers.h"
#include "services/rules/ads/AdvertisingBehaviour.h"
#include "ui/prices/PriceTag.h"

namespace hearth {

HEARTHFOLD_COMPONENT(FlashSaleSection);

namespace {

constexpr double SecondsToLook = 0.9, SecondsToGlance = 0.6;

}  // namespace

void FlashSaleSection::AddCells(const CatalogSectionStructure& section) {
    refresh_ = section.forcedRefreshProduct;
    int index = 0;
    for (const Shared<ProductStructure>& product : section.products)
        AddCell<FlashSaleCellBehaviour>().Init(product, index++);
    UpdateRefreshButtons();
}

void FlashSaleSection::OnFirstActive() {
    GameRegister::Get<AdvertisingBehaviour>().AddCallbackOnRewardedVideoAvailable(
        {this, [this](bool) { UpdateRefreshButtons(); }});
}

void FlashSaleSection::UpdateRefreshButtons() {
    // Without a restock product both lookups give null, and both buttons are hidden.
    const auto credits = refresh_ ? refresh_->PriceFor(AssetKind::CREDITS) : nullptr;
    const auto video = refresh_ ? refresh_->VariantFor(AssetKind::ADVERTISING) : nullptr;
    RefreshByCreditsButton->Object().SetActive(credits != nullptr);
    if (credits) RefreshPrice->Show(AssetKind::CREDITS, credits->count);
    RefreshByAdsButton->Object().SetActive(video && !video->IsSoldOut());
    const bool isThereVideo = GameRegister::Get<AdvertisingBehaviour>().IsRewardedVideoAvailable();
    RefreshByAdsButton->SetInteractable(isThereVideo);
}

// Reads refresh_ and its variant unchecked, so it may only be called for a kind the restock
// product has.
PurchaseOrder FlashSaleSection::OrderFor(AssetKind kind) const {
    return {.product = refresh_, .key = refresh_->VariantFor(kind)->purchaseKey, .priceKind = kind};
}

// The button stays where it was: nobody pays again before they can have seen what came, and a row of quick taps pays
// once. At a slower pace, such as a tap each 0.8 seconds, every second one pays.
void FlashSaleSection::OnRefreshByCreditsClick() {
    const double now = Clock::Get().RealTime();
    const bool isUnseen = now < unseenUntil_;
    // A tap that comes too early is dropped but can lengthen the lock: one at 10.0 pays and locks
    // until 10.9, one at 10.8 is dropped and locks until 11.4, one at 11.6 pays.
    unseenUntil_ = std::max(unseenUntil_, now + (isUnseen ? SecondsToGlance : SecondsToLook));
    if (isUnseen) return;
    // The result is ignored, so the lock starts anew after a failed purchase too.
    const auto onDone = [this](bool) {
        unseenUntil_ = Clock::Get().RealTime() + SecondsToLook;  // the goods are only there now
        Pointers::Get().ForgiveHaste(Object());
    };
    GameRegister::Get<PaymentController>().BuyProduct(OrderFor(AssetKind::CREDITS), {this, onDone});
}

void FlashSaleSection::OnRefreshByAdsClick() {
    PurchaseOrder order = OrderFor(AssetKind::ADVERTISING);
    order.placement = AdPlacementKind::FlashSaleRefreshAds;
    BuyAfterVideo(std::move(order));
}

}  // namespace hearth
