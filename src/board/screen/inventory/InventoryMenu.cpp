#include "board/screen/inventory/InventoryMenu.h"

#include <algorithm>

#include "board/rules/BoardController.h"
#include "board/screen/inventory/InventoryCell.h"
#include "core/GameRegister.h"
#include "core/pools/ObjectPool.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/ResourceManager.h"
#include "economy/rules/PaymentController.h"
#include "engine/content/ComponentType.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/LayoutController.h"
#include "engine/ui/Text.h"
#include "ui/hud/Hud.h"

namespace hearth {

HEARTHFOLD_COMPONENT(InventoryMenu);

void InventoryMenu::Show() {
    if (IsAnimating()) return;
    Fill();
    Open();
}

void InventoryMenu::Fill() {
    CellsPool->ReturnAll();
    GridCells places = GameRegister::Get<PlayerProfile>().inventory;
    std::fill(std::remove(places.begin(), places.end(), nullptr), places.end(), nullptr);  // the filled ones first
    for (const Shared<GridItem>& item : places) CellsPool->Get<InventoryCell>(true, CellsContainer.Get()).Init(item);
    BuyCell->SetSiblingIndex(CellsContainer->ChildCount() - 1);
    BuyCell->SetActive(SlotPrice() > 0);
    SlotPriceTmp->SetText(std::to_string(SlotPrice()));
    RebuildLayout(popupTransform_->Object());
}

int InventoryMenu::SlotPrice() const {
    const std::size_t next = GameRegister::Get<PlayerProfile>().inventory.size() + 1;
    return GameRegister::Get<ResourceManager>().GetInventorySlotCost(static_cast<int>(next));
}

void InventoryMenu::OnBuyClick() {
    const int price = SlotPrice();
    PaymentController& payments = GameRegister::Get<PaymentController>();
    if (price <= 0) return;
    if (!payments.SpendCredits(price)) return payments.ShowNotEnough(AssetKind::CREDITS);
    Sounds::Get().Play("Purchase");
    GameRegister::Get<BoardController>().BuyInventorySlot();
    Fill();
    Hud::Get().UpdateAllParameters(true, true, true);
}

}  // namespace hearth
