/*
 * Draws an energy product as a cell of the purchase window and, once it is bought, tells the
 * EnergyPurchaseMenu above it, which updates the counters and closes.
 */
#include "economy/screen/energy/EnergyPurchaseCellBehaviour.h"

#include "economy/screen/energy/EnergyPurchaseMenu.h"
#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"

namespace hearth {

HEARTHFOLD_COMPONENT(EnergyPurchaseCellBehaviour);

void EnergyPurchaseCellBehaviour::ShowProduct() {
    HideVideoWhenOffline();
    Icon->SetSprite(PriceKind() == AssetKind::ADVERTISING ? "energy" : "Energy1");
    CountText->SetText(Format("+ {0}", AwardCount()));
}

// The window lets it fly.
PurchaseOrder EnergyPurchaseCellBehaviour::Order() const {
    PurchaseOrder order = BaseProductCellBehaviour::Order();
    order.showsAwards = true;
    return order;
}

// Must sit below such a menu. A purchase that fails leaves the window open.
void EnergyPurchaseCellBehaviour::OnBought(bool isBought) {
    if (isBought) Object().GetAbove<EnergyPurchaseMenu>()->OnBought();
}

}  // namespace hearth
