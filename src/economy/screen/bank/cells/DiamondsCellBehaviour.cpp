/*
 * Shows an offer of crystals and buys it in one of three ways. Init chooses between a pack for
 * money and one for watched videos, and the branch settles kind_ and bought_ together;
 * OnButtonClick relies on that pair alone. So bought_ needn't be the product that Init was given:
 * it may be the first purchase in its place, or a single video view.
 */
#include "economy/screen/bank/cells/DiamondsCellBehaviour.h"

#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/ResourceManager.h"
#include "economy/rules/BuyAfterVideo.h"
#include "economy/rules/PaymentController.h"
#include "economy/rules/PaymentKeys.h"
#include "economy/screen/StorePrices.h"
#include "economy/screen/bank/BankMenu.h"
#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/helpers/SpriteStore.h"
#include "ui/popups/Windows.h"
#include "ui/prices/PriceTag.h"

namespace hearth {

HEARTHFOLD_COMPONENT(DiamondsCellBehaviour);

namespace {

// "1 000"
std::string AmountOf(const PaymentResource& product) {
    // N0 groups the digits with commas, which become spaces: 12500 turns into "12,500" and then
    // "12 500".
    return Replace(Format("{0:N0}", PaymentResource::ParseIntAfterColon(product.paymentParams)), ",", " ");
}

// What takes the pack's place until it was bought.
Shared<const PaymentResource> FirstPurchaseOf(const PaymentResource& pack) {
    if (!PaymentKeys::IsCreditsPack(pack.paymentKey)) return nullptr;
    const auto first = GameRegister::Get<ResourceManager>().GetPayment(PaymentKeys::FirstPurchase + pack.codePayment);
    // A discount that isn't a number rules the first purchase out, which is why ShowPack can
    // dereference ParseInt without asking again.
    const bool isThere = first && ParseInt(first->discount) &&
                         !GameRegister::Get<PaymentController>().HasOfferPayment(first->paymentKey);
    return isThere ? first : nullptr;
}

}  // namespace

void DiamondsCellBehaviour::Init(const Shared<const PaymentResource>& product) {
    // The default, which ShowPack and ShowVideos replace only in some cases.
    bought_ = product;
    Icon->SetSprite(SpriteStore::GetSprite(product->iconName));
    // Switched off first, as only a first purchase turns them on again and the cell may have shown
    // one before.
    oldCountText->Object().SetActive(false);
    salePercent->Object().Parent()->SetActive(false);
    saleText->SetText("");
    if (product->HasCashPrice())
        ShowPack(*product);
    else
        ShowVideos(*product);
    // For money the count is that of bought_, which may be the larger first purchase. For videos
    // bought_ may be just one view, so the count comes from the product itself.
    CountText->SetText(AmountOf(product->HasCashPrice() ? *bought_ : *product));
}

void DiamondsCellBehaviour::ShowPack(const PaymentResource& product) {
    kind_ = AssetKind::FREE;
    if (const auto first = FirstPurchaseOf(product)) {
        bought_ = first;
        oldCountText->Object().SetActive(true);
        oldCountText->SetText(AmountOf(product));
        salePercent->Object().Parent()->SetActive(true);
        salePercent->SetText(Format("+{0}%", *ParseInt(first->discount)));
        saleText->SetText(LocalizedText::Localize("FirstPurchaseBonus"));
    }
    Price->ShowText(StorePrices::TextOf(*bought_));
}

void DiamondsCellBehaviour::ShowVideos(const PaymentResource& product) {
    const int required = PaymentResource::ParseIntAfterColon(product.priceString);
    const int watched = GameRegister::Get<PlayerProfile>().AdsViews();
    // With 5 required and 3 watched, the tag says "3/5" and a tap plays a video that buys
    // "ads.view.1". At 5 it says "Take", and a tap buys the product itself for the views.
    kind_ = watched < required ? AssetKind::ADVERTISING : AssetKind::ADS_VIEWS;
    if (kind_ == AssetKind::ADS_VIEWS) return Price->ShowText(LocalizedText::Localize("Take"));
    bought_ = GameRegister::Get<ResourceManager>().GetPayment("ads.view.1");
    Price->ShowText(Format("{0}/{1}", watched, required), SpriteStore::GetSprite("ads_view"));
}

void DiamondsCellBehaviour::OnButtonClick() {
    Sounds::Get().Play("Click");
    if (kind_ == AssetKind::FREE) return Windows::Find<BankMenu>()->OnCellClick(bought_);
    PurchaseOrder order{.resource = bought_, .priceKind = kind_};
    if (kind_ == AssetKind::ADS_VIEWS)
        return GameRegister::Get<PaymentController>().BuyProduct(std::move(order), nullptr, true);
    // Only ADVERTISING is left here: the video comes first, then the purchase of the view.
    order.placement = AdPlacementKind::AdsViews;
    BuyAfterVideo(std::move(order), nullptr, true);
}

}  // namespace hearth
