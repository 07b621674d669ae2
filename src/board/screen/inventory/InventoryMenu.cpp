/*
 * Fills the inventory window with one pooled cell for each place of the player's profile, empty
 * ones included, followed by the cell that sells another place. Fill runs before the window opens
 * and again after a purchase, so the new place and the next price appear together.
 */
#include "board/screen/inventory/InventoryMenu.h"

#include "board/rules/BoardController.h"
#include "board/screen/inventory/InventoryCell.h"
#include "core/GameRegister.h"
#include "core/pools/ObjectPool.h"
#include "data/model/PlayerProfile.h"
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
    // Puts the items together before the cells are dealt out.
    CloseGaps(places);
    for (const Shared<GridItem>& item : places) CellsPool->Get<InventoryCell>(true, CellsContainer.Get()).Init(item);
    // Pooled cells join the same container, so this one is moved behind them: with 8 children it
    // gets index 7.
    BuyCell->SetSiblingIndex(CellsContainer->ChildCount() - 1);
    const int price = GameRegister::Get<BoardController>().InventorySlotPrice();
    BuyCell->SetActive(price > 0);
    SlotPriceTmp->SetText(std::to_string(price));
    RebuildLayout(popupTransform_->Object());
}

void InventoryMenu::OnBuyClick() {
    if (!GameRegister::Get<BoardController>().BuyInventorySlot()) return;
    Sounds::Get().Play("Purchase");
    Fill();
    Hud::Get().UpdateAllParameters(true, true, true);
}

}  // namespace hearth
