/*
 * Shows a product in its cell and buys it on a tap. Init writes the common look, lets the kind of
 * cell change it through ShowProduct, and sets the button last. A tap runs from OnButtonClick
 * through Order to Buy, and the outcome comes back in OnBought; until then isOnItsWay_ swallows
 * further taps. Init has to come first, as the helpers read product_ without a check.
 */
#include "economy/screen/bank/cells/BaseProductCellBehaviour.h"

#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "data/resources/ResourceManager.h"
#include "economy/rules/BuyAfterVideo.h"
#include "economy/rules/PaymentController.h"
#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "engine/sound/Sounds.h"
#include "net/NetworkMonitor.h"
#include "services/rules/ads/AdvertisingBehaviour.h"
#include "ui/hud/Hud.h"
#include "ui/widgets/RewardPresentation.h"

namespace hearth {

void BaseProductCellBehaviour::Init(const Shared<const ProductStructure>& product) {
    product_ = product;
    isOnItsWay_ = false;
    const Maybe<GenericAwardStructure> award = product->FirstAward();
    Icon->SetSprite(award ? RewardPresentation::GetIcon(*award) : nullptr);
    // ShowProduct may have dimmed it for the product before.
    Icon->SetAlpha(1);
    // An item leaves the count blank; 50 of a currency show "50", and a product without an award
    // "0".
    if (CountText) CountText->SetText(Item() ? "" : std::to_string(AwardCount()));
    if (StockText)
        StockText->SetText(product->IsSoldOut()
                               ? LocalizedText::Localize("OutOfStock")
                               : Format("{0}: {1}", LocalizedText::Localize("Left"), product->Remaining()));
    if (InfoButton) InfoButton->SetActive(Item() != nullptr);
    const Shared<PriceStructure> price = product->Price();
    Price->Show(PriceKind(), price ? price->count : 0);
    // After the common look, so that a kind of cell can overwrite any of that.
    ShowProduct();
    UpdateButton();
}

void BaseProductCellBehaviour::OnFirstActive() {
    // The news about videos can come before the cell has a product, and UpdateButton would
    // dereference it.
    GameRegister::Get<AdvertisingBehaviour>().AddCallbackOnRewardedVideoAvailable({this, [this](bool) {
                                                                                       if (product_) UpdateButton();
                                                                                   }});
}

void BaseProductCellBehaviour::UpdateButton() {
    const bool isPayable =
        PriceKind() != AssetKind::ADVERTISING || GameRegister::Get<AdvertisingBehaviour>().IsRewardedVideoAvailable();
    const bool canBeBought = isPayable && !product_->IsSoldOut();
    Object().Get<Button>()->SetInteractable(canBeBought);
    Price->SetAwake(canBeBought);
}

void BaseProductCellBehaviour::HideVideoWhenOffline() {
    const bool isThere =
        PriceKind() != AssetKind::ADVERTISING || GameRegister::Get<NetworkMonitor>().IsServerReachable();
    // Sets both states, so a cell that was hidden offline comes back when it is shown anew with
    // the server in reach.
    Object().SetActive(isThere);
}

AssetKind BaseProductCellBehaviour::PriceKind() const {
    const Shared<PriceStructure> price = product_->Price();
    return price ? price->assetKind : AssetKind::FREE;
}

int BaseProductCellBehaviour::AwardCount() const {
    const Maybe<GenericAwardStructure> award = product_->FirstAward();
    return award ? award->count : 0;
}

const Shared<const ItemResource>& BaseProductCellBehaviour::Item() const {
    return GameRegister::Get<ResourceManager>().ItemConfig(*product_);
}

PurchaseOrder BaseProductCellBehaviour::Order() const {
    return {.product = product_, .priceKind = PriceKind()};
}

void BaseProductCellBehaviour::OnButtonClick() {
    // The product is checked first, so a tap on an empty cell doesn't set the flag. The first tap
    // gets the old value false and goes on; a second one gets true and ends here.
    if (!product_ || std::exchange(isOnItsWay_, true)) return;
    Sounds::Get().Play("Click");
    Buy(Order());
}

void BaseProductCellBehaviour::Buy(PurchaseOrder order) {
    const Callback<void(bool)> onDone{this, [this](bool isBought) {
                                          isOnItsWay_ = false;
                                          // Until the product is shown anew: its window may be on its way out.
                                          if (isBought) Object().Get<Button>()->SetInteractable(false);
                                          OnBought(isBought);
                                      }};
    // Has to be read before the order is moved away below. An order with showsAwards leaves the
    // showing to whoever placed it.
    const bool showsAward = !order.showsAwards;
    order.placement = PriceKind() == AssetKind::ADVERTISING ? placement : AdPlacementKind::Void;
    if (order.placement != AdPlacementKind::Void)
        BuyAfterVideo(std::move(order), onDone, showsAward);
    else
        GameRegister::Get<PaymentController>().BuyProduct(std::move(order), onDone, showsAward);
}

void BaseProductCellBehaviour::OnInfoClick() {
    if (!product_ || !Item()) return;
    Sounds::Get().Play("Click");
    Hud::Get().ShowMergeOrRewardsBox(Item());
}

}  // namespace hearth
