/*
 * Fills one place of the inventory window with an item, or empties it, and sends the item to the
 * board when tapped. Init sets the whole look from the item, so one object can show different
 * items in turn. A successful tap starts a flying copy of the icon and then calls Init with null,
 * which leaves the place empty while the copy is still on its way.
 */
#include "board/screen/inventory/InventoryCell.h"

#include "board/rules/BoardController.h"
#include "board/screen/MergeMenu.h"
#include "board/screen/inventory/InventoryMenu.h"
#include "board/screen/inventory/InventoryPanel.h"
#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "data/model/CurrentBoardContext.h"
#include "engine/content/ComponentType.h"
#include "engine/content/Instantiate.h"
#include "engine/scene/TransformTweens.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Image.h"
#include "notices/PopupMessage.h"
#include "ui/helpers/GuiConfigsInfo.h"
#include "ui/hud/Hud.h"
#include "ui/popups/Windows.h"

namespace hearth {

HEARTHFOLD_COMPONENT(InventoryCell);

void InventoryCell::Init(const Shared<GridItem>& item) {
    item_ = item;
    Icon->Object().SetActive(bool(item));
    InfoBtn->SetActive(bool(item));
    if (item) GuiConfigsInfo::Instance().GridIconSettingsConfig.Show(item->ItemRes->iconKey, *Icon, item->IconSprite());
    MaxRank->SetActive(item && !item->isHidden && item->ItemRes->IsTopPrize());
    // A bubble, a hidden or a locked item gets no mark, even when an active task requires its id.
    const bool isWanted = item && !item->isBubble && !item->isHidden && !item->isLocked &&
                          GameRegister::Get<CurrentBoardContext>().IsItemRequiredByActiveTask(item->itemId);
    CheckIcon->SetActive(isWanted);
    cell->SetSprite(isWanted ? special : common);
}

void InventoryCell::OnItemClick() {
    if (!item_) return;
    // The board is asked first: if it refuses, the item stays in the cell and the player sees a
    // message.
    if (!GameRegister::Get<BoardController>().MoveFromInventoryByUid(item_->uid))
        return GameRegister::Get<PopupMessage>().Show(LocalizedText::Localize("NoSpaceWarning"));
    // The copy has to be made before Init hides the icon.
    FlyToStrip();
    Init(nullptr);
}

void InventoryCell::FlyToStrip() {
    Sounds::Get().Play("ItemFromInventory");
    // Its parent is the window, so hiding this cell's icon doesn't hide the copy.
    flying_ = &Instantiate(*Icon, &Windows::Find<InventoryMenu>()->Object(), {.keepPlace = true});
    Transform& moved = flying_->GetTransform();
    Sequence(moved)
        .Then(ScaleTo(moved, moved.LocalScale() + Vector3{0.2f, 0.2f, 0.2f}, 0.25))
        .Then(MoveTo(moved, MergeMenu::Get().InventoryPanel->GetTransform().Position(), 0.5))
        .OnComplete({flying_.Get(), [flying = flying_] { flying->Object().Destroy(); }})
        .Start();
}

void InventoryCell::OnDisabled() {
    if (flying_) flying_->Object().Destroy();
}

void InventoryCell::OnInfoClick() {
    Sounds::Get().Play("Click");
    Hud::Get().ShowMergeOrRewardsBox(item_->ItemRes);
}

}  // namespace hearth
