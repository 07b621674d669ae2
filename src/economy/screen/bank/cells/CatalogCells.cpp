/*
 * Gives three kinds of catalogue cells their own look on top of the common one. Each ShowProduct
 * runs inside the base Init, after the shared parts are written and before the button is set.
 */
#include "economy/screen/bank/cells/CatalogCells.h"

#include "core/LocalizedText.h"
#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"

namespace hearth {

HEARTHFOLD_COMPONENT(DailyDealsCellBehaviour);
HEARTHFOLD_COMPONENT(FlashSaleCellBehaviour);
HEARTHFOLD_COMPONENT(EnergyCellBehaviour);

void DailyDealsCellBehaviour::ShowProduct() {
    TitleText->SetText(Item() ? LocalizedText::Localize(Item()->nameKey) : "");
}

void FlashSaleCellBehaviour::Init(const Shared<const ProductStructure>& product, int index) {
    index_ = index;
    // The base Init isn't virtual, so a call through the base type would leave the index of an
    // earlier product.
    BaseProductCellBehaviour::Init(product);
}

void FlashSaleCellBehaviour::ShowProduct() {
    SoldOut->SetActive(Product().IsSoldOut());
    Price->Object().SetActive(!Product().IsSoldOut());
    Icon->SetAlpha(Product().IsSoldOut() ? 0.3f : 1);
}

PurchaseOrder FlashSaleCellBehaviour::Order() const {
    PurchaseOrder order = BaseProductCellBehaviour::Order();
    order.parameters = {{std::string(EnumName(PurchaseParamKey::flashSaleCellIndex)), std::to_string(index_)},
                        {std::string(EnumName(PurchaseParamKey::triggerPlace)), "Bank"}};
    return order;
}

void EnergyCellBehaviour::ShowProduct() {
    // Before the returns below, so that it holds for items and sold out products too.
    HideVideoWhenOffline();
    if (Item()) return;
    const bool isForVideo = PriceKind() == AssetKind::ADVERTISING;
    Icon->SetSprite(isForVideo ? "energy" : "Energy1");
    // Keeps the "OutOfStock" text that the base Init wrote.
    if (Product().IsSoldOut()) return;
    StockText->SetText(isForVideo ? Replace(LocalizedText::Localize("BuyEnergyAttempts"), "{count}",
                                            std::to_string(Product().Remaining()))
                                  : "");
}

}  // namespace hearth
