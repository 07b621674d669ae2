/*
 * Draws one tier of an item family in one of four looks and runs its flash sale offer. Set and
 * SetCollection each work out a look and hand it to Show, which resets the whole cell, so a sale
 * is only added after that. A sale starts a routine that moves the clock until saleEnds_ and then
 * hides the offer. The item kept by Show is what a later purchase, award request or
 * UpdateCollection refers to.
 */
#include "board/screen/info/FamilyBoxChainCell.h"

#include <algorithm>

#include "board/screen/MergeMenu.h"
#include "core/GameRegister.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"
#include "economy/rules/PaymentController.h"
#include "engine/content/ComponentType.h"
#include "engine/record/Enum.h"
#include "engine/scene/TransformTweens.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Text.h"
#include "events/rules/FamilyCollectionService.h"
#include "ui/helpers/GuiConfigsInfo.h"
#include "ui/hud/IFamilyInfoBox.h"
#include "ui/hud/TopMenu.h"
#include "ui/popups/Windows.h"
#include "ui/widgets/CommonButton.h"

namespace hearth {

HEARTHFOLD_COMPONENT(FamilyBoxChainCell);

namespace {

// A sale with 900 seconds or more left is drawn at the start of the clock.
constexpr float SaleSeconds = 900;  // for which the clock is full

}  // namespace

// Puts the cell into one look and clears what an earlier item left behind. The look is also the
// index into cellSprites, so that list must follow the order of the enum; at() throws if it is too
// short.
void FamilyBoxChainCell::Show(const Shared<const ItemResource>& item, Look look, bool isRowEnd) {
    item_ = item;
    // Cells come from a pool and are filled again. A countdown still running from the former item
    // would go on moving the clock and hiding the sale of the new one.
    countdown_.Stop();
    count->SetText(std::to_string(item->level));
    cell->SetSprite(cellSprites.at(look));
    arrow->SetActive(!isRowEnd);
    GuiConfigsInfo::Instance().GridIconSettingsConfig.Show(item->iconKey, *icon);
    // An Awarded tier shows neither icon nor lock, only the collection container.
    icon->Object().SetActive(look == Current || look == Known);
    locked->SetActive(look == Unknown);
    collectionContainer->SetActive(look == Awarded);
    saleContainer->SetActive(false);
}

void FamilyBoxChainCell::Set(const Shared<const ItemResource>& item, bool isCurrent, bool isKnown, bool isRowEnd) {
    const PlayerProfile& profile = GameRegister::Get<PlayerProfile>();
    const Shared<ProductStructure> product = profile.FindFlashSaleProduct(item->id).product;
    const Shared<PriceStructure> price = product && !product->IsSoldOut() ? product->Price() : nullptr;
    // Read only when a product was found. Otherwise saleEnds_ keeps its former value, which does
    // no harm because without a price there is no sale.
    if (product) saleEnds_ = profile.GetCatalogSection(CatalogSectionId::FlashSale)->expiryTime;
    // Only a product that isn't sold out, costs CREDITS and whose section hasn't expired is
    // offered.
    const bool isOnSale =
        price && price->assetKind == AssetKind::CREDITS && GameRegister::Get<ServerClock>().Now() < saleEnds_;
    // The current tier wins over all else. A tier on sale counts as known even if the player never
    // had it, so that its icon is seen.
    Show(item, isCurrent ? Current : isKnown || isOnSale ? Known : Unknown, isRowEnd);
    if (isOnSale) ShowSale(price->count);
}

void FamilyBoxChainCell::SetCollection(const Shared<const ItemResource>& item, bool isRowEnd) {
    const FamilyCollectionsModel& model = GameRegister::Get<FamilyCollectionService>().Model();
    // An undiscovered tier stays Unknown before its award is even looked at.
    Show(item, !model.IsItemDiscovered(item->id) ? Unknown : model.HasItemAward(item->id) ? Awarded : Known, isRowEnd);
}

void FamilyBoxChainCell::UpdateCollection() {
    // The arrow is off just at the end of a row, so its state gives back isRowEnd without a field
    // for it. This needs an earlier Show, which also set item_.
    SetCollection(item_, !arrow->IsSelfActive());
}

// --- The flash sale ---

void FamilyBoxChainCell::ShowSale(int price) {
    saleContainer->SetActive(true);
    buyBtn->SetInteractable(true);
    buyBtn->SetValue(std::to_string(price));
    countdown_ = StartRoutine(CountDown());
}

Routine FamilyBoxChainCell::CountDown() {
    ServerClock& clock = GameRegister::Get<ServerClock>();
    while (clock.Now() < saleEnds_) {
        // The share grows as time runs out: with 450 seconds left it is 1 - 0.5 = 0.5. The cap of
        // 0.96 keeps at least 0.04 filled, even when more than 900 seconds are left.
        sellTimer->SetFillShare(1 - std::min(static_cast<float>(saleEnds_ - clock.Now()) / SaleSeconds, 0.96f));
        co_await Seconds(1);
    }
    saleContainer->SetActive(false);
}

void FamilyBoxChainCell::OnBuyClick() {
    Sounds::Get().Play("Click");
    // A second tap can't start another purchase. The button stays off until ShowSale turns it on
    // again, also when the product is no longer found.
    buyBtn->SetInteractable(false);
    const auto [product, index] = GameRegister::Get<PlayerProfile>().FindFlashSaleProduct(item_->id);
    if (!product) return;
    // What was bought flies to the slot beside the orders, which waits for it.
    const Ref<MergeMenu> board = Windows::IsOpen<MergeMenu>() ? Windows::Find<MergeMenu>() : nullptr;
    // Must come before the purchase starts, and is skipped when the board isn't open.
    if (board) board->ToggleUpdateRewardSlot(false);
    GameRegister::Get<PaymentController>().BuyProduct(
        {.product = product,
         .priceKind = AssetKind::CREDITS,
         .parameters = {{std::string(EnumName(PurchaseParamKey::flashSaleCellIndex)), std::to_string(index)},
                        {std::string(EnumName(PurchaseParamKey::triggerPlace)), "Info"}}},
        [board](bool isBought) {
            // The box closes whatever the outcome, but the slot is released here only if nothing
            // was bought.
            Windows::Find<IFamilyInfoBox>()->HandleCancelClick();
            if (board && !isBought) board->ToggleUpdateRewardSlot(true);
        },
        true);
}

// --- The collections ---

void FamilyBoxChainCell::OnCollectClick() {
    Sounds::Get().Play("Click");
    GameRegister::Get<FamilyCollectionService>().RequestItemAward(*item_, {this, &FamilyBoxChainCell::OnAwarded},
                                                                  nullptr);
}

void FamilyBoxChainCell::OnAwarded(const std::vector<GenericAwardStructure>& awards) {
    for (const GenericAwardStructure& award : awards) TopMenu::Get().DropAward(award, GetTransform().Position());
}

void FamilyBoxChainCell::Bounce(Image& reward) {
    if (!reward.Object().IsActive()) return;
    Transform& moved = reward.GetTransform();
    // A bounce cut short leaves the scale somewhere in between, so the old tween is stopped and
    // the scale reset before the next one starts from 1.
    Tweens::Get().Stop(moved);
    moved.SetLocalScale(1);
    PunchScale(moved, {0.08f, 0.08f, 0.08f}, 2, 1, 1).With(EaseKind::OutCirc).Wait(1).Start();
}

}  // namespace hearth
