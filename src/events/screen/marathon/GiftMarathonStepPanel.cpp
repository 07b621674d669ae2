/*
 * Shows one step of the marathon with its rewards and its price, and carries out getting it. A
 * click takes one of two ways: a step with a payment goes through the bank, while a free or video
 * step is bought as the marathon product of the catalogue. Both end in OnBought, which chooses
 * between a plain display of the awards, the final celebration, and StepDone followed by the
 * callback from Init. The popup's screener is switched on before the catalogue way starts, so each
 * failure there has to switch it off again.
 */
#include "events/screen/marathon/GiftMarathonStepPanel.h"

#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/ResourceManager.h"
#include "economy/rules/BuyAfterVideo.h"
#include "economy/rules/CatalogService.h"
#include "economy/rules/PaymentController.h"
#include "economy/screen/StorePrices.h"
#include "economy/screen/bank/BankMenu.h"
#include "engine/animation/Animator.h"
#include "engine/base/Random.h"
#include "engine/content/ComponentType.h"
#include "engine/record/ImplementRecord.h"
#include "engine/scene/TransformTweens.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/GraphicTweens.h"
#include "engine/ui/Image.h"
#include "events/screen/marathon/GiftMarathonPopup.h"
#include "notices/PopupMessage.h"
#include "notices/ShopScreens.h"
#include "ui/hud/TopMenu.h"
#include "ui/popups/Windows.h"
#include "ui/prices/PriceTag.h"
#include "ui/widgets/RewardPresentation.h"
#include "ui/widgets/RewardsPanel.h"

namespace hearth {

IMPLEMENT_RECORD(MarathonStepLook)
HEARTHFOLD_COMPONENT(GiftMarathonStepPanel);

namespace {

GiftMarathonPopup& Popup() {
    return *Windows::Find<GiftMarathonPopup>();
}

// The next present, if this is its price.
Shared<const ProductStructure> FindProduct(AssetKind price) {
    const auto section = GameRegister::Get<PlayerProfile>().GetCatalogSection(CatalogSectionId::Default);
    const auto product = section ? section->ProductOfType(ProductType::Marathon) : nullptr;
    // Null stands for three cases alike: no section, no marathon product in it, or a product
    // without a variant for this price.
    return product && product->VariantFor(price) ? product : nullptr;
}

}  // namespace

const MarathonStepLook& GiftMarathonStepPanel::Look() const {
    // Any type other than the two named ones gets the rare look.
    return step_.stepType == "EPIC" ? epic : step_.stepType == "LEGENDARY" ? legendary : rare;
}

void GiftMarathonStepPanel::Init(const Step& step, bool isUnlocked, Action onDone) {
    step_ = step;
    isUnlocked_ = isUnlocked;
    onDone_ = std::move(onDone);

    const MarathonStepLook& look = Look();
    background->SetSprite(look.background);
    rewardsPanel->SetCommonCountMaterialOverride(look.counts);
    rewardsPanel->Init(step.awards);
    // StepDone shrinks the price to 0 and stamps the check mark, so both are put back for a panel
    // that is filled again.
    price->GetTransform().SetLocalScale(1);
    checkAnimation->Object().SetActive(false);
    lockAnimation->Object().SetActive(!isUnlocked);
    if (!isUnlocked) lockAnimation->Play("default");
    ShowPrice();
}

void GiftMarathonStepPanel::ShowPrice() {
    // A payment comes before a video, and a step with neither is free. OnClick tests in the same
    // order, so the price shown is the way that is taken.
    payment_ = step_.paymentId.empty() ? nullptr : GameRegister::Get<ResourceManager>().GetPayment(step_.paymentId);
    if (payment_)
        price->ShowText(StorePrices::TextOf(*payment_));
    else if (IsForVideo())
        price->ShowText("", RewardPresentation::GetIcon({.assetKind = AssetKind::ADS_VIEWS}));
    else
        price->ShowText(LocalizedText::Localize("FREE"));
    // A locked step shows its price too, but asleep.
    price->SetAwake(isUnlocked_);
}

void GiftMarathonStepPanel::Unlock() {
    Sounds::Get().Play("Lock");
    isUnlocked_ = true;
    lockAnimation->Play("action");
    // The text of the price was set by Init already, so waking it is enough.
    price->SetAwake(true);
}

void GiftMarathonStepPanel::OnClick() {
    Sounds::Get().Play("Click");
    if (!isUnlocked_)
        return GameRegister::Get<PopupMessage>().Show(LocalizedText::Localize("GiftMarathonPreviousStepWarning"));
    if (payment_) {
        // The marathon may have ended meanwhile: then the answer tells what there is.
        const auto onBought = [this, step = step_](const std::vector<GenericAwardStructure>& awards) mutable {
            // The step was copied into the callback because Init may give the panel another one
            // before the answer comes. The copy takes the awards of the answer, so whatever
            // OnBought shows is what was really given.
            step.awards = awards;
            rewardsPanel->Init(awards);
            OnBought(step);
        };
        return Windows::Find<BankMenu>()->buyProduct(payment_, LocalizedText::Localize("GiftMarathonStep"),
                                                     {this, onBought});
    }
    Popup().ToggleScreener(true);
    const AssetKind kind = IsForVideo() ? AssetKind::ADVERTISING : AssetKind::FREE;
    // With a matching product at hand no request is needed.
    if (FindProduct(kind)) return BuyStep(kind);
    // After an answer that was lost the profile comes again, but the catalogue may still be the old one.
    const Action buy{this, [this, kind] { BuyStep(kind); }};
    // The same action is passed for both callbacks, since BuyStep looks the product up again and
    // deals with a missing one itself.
    GameRegister::Get<CatalogService>().RequestCatalog(buy, buy);
}

// Whichever is bought, the server gives the first one that is left.
void GiftMarathonStepPanel::BuyStep(AssetKind kind) {
    const auto product = FindProduct(kind);
    if (!product) {
        // No purchase follows that could lift the screener, so without this the window would stay
        // blocked.
        Popup().ToggleScreener(false);
        return GameRegister::Get<PopupMessage>().Show("No such marathon product.");
    }
    // Only a purchase that failed lifts the screener here; after a successful one OnBought goes on
    // under it. The step is a copy, as the purchase may outlast the one in the panel.
    const auto end = [this, step = step_](bool isBought) {
        if (isBought)
            OnBought(step);
        else
            Popup().ToggleScreener(false);
    };
    PurchaseOrder order{.product = product,
                        .key = product->VariantFor(kind)->purchaseKey,
                        .priceKind = kind,
                        .boardId = 0,
                        .showsAwards = true};
    if (kind == AssetKind::FREE)
        return GameRegister::Get<PaymentController>().BuyProduct(std::move(order), {this, end});
    // Only the way through a video needs the placement, so it is set after the free order has
    // gone.
    order.placement = AdPlacementKind::MarathonAds;
    BuyAfterVideo(std::move(order), {this, end});
}

void GiftMarathonStepPanel::OnBought(const Step& step) {
    // The marathon may have ended meanwhile, and the window with it.
    if (!IsActiveAndEnabled() || Popup().IsAnimating()) return GameRegister::Get<ShopScreens>().ShowBought(step.awards);
    const auto& marathon = GameRegister::Get<PlayerProfile>().giftMarathon;
    // The profile is read after the purchase: no marathon or no visible step left means that this
    // was the last present.
    if (!marathon || marathon->visibleSteps.empty()) return Popup().ShowCompleteMarathon(step);
    // The way through the bank comes here without a screener, so it is switched on for both.
    Popup().ToggleScreener(true);
    // The counters resume only when the awards have risen, and the screener is still on when the
    // callback is called.
    StartRoutine(StepDone(), {this, [this] {
                                  TopMenu::Get().ResumeAll();
                                  onDone_();
                              }});
}

Routine GiftMarathonStepPanel::StepDone() {
    ScaleTo(price->GetTransform(), 0, 0.3).Start();
    co_await Seconds(0.3);

    Sounds::Get().Play("Check");
    GiftMarathonPopup::Stamp(*checkAnimation);
    // An active layout group could put the cells back into their places while the tweens below
    // move them.
    rewardsPanel->EnableLayoutGroup(false);
    co_await Seconds(0.7);

    for (const Ref<RewardCell>& cell : rewardsPanel->ShownCells()) {
        cell->HideLabel(0.4, false);
        LocalMoveYTo(cell->GetTransform(), 200, 0.7).With(EaseKind::OutQuart).Start();
        FadeTo(cell->Icon(), 0, 0.2).Wait(0.6).Start();
        cell->Shine()->Object().SetActive(true);
        // A random turn keeps the shines from all looking the same.
        cell->Shine()->SetLocalRotation(static_cast<float>(Random::Get().Int(0, 360)));
        co_await Seconds(0.1);
    }
    // The last cell's icon starts to fade after 0.6 seconds and needs 0.2. The loop's final 0.1
    // and this 0.7 add up to just those 0.8.
    co_await Seconds(0.7);
}

}  // namespace hearth
