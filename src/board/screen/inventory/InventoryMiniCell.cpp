/*
 * Turns the touches on one item of the strip into a tap, a roll of the strip or a drag of the
 * item. A drag starts as a roll, with its events passed to the scroll view. Once the finger rises
 * above the cell, the roll is ended and the drag controller takes over. The first finger that
 * begins a drag owns the cell until it is lifted, and others are ignored.
 */
#include "board/screen/inventory/InventoryMiniCell.h"

#include "board/rules/BoardController.h"
#include "board/screen/ItemDragController.h"
#include "board/screen/MergeMenu.h"
#include "board/screen/inventory/InventoryPanel.h"
#include "core/GameRegister.h"
#include "data/model/CurrentBoardContext.h"
#include "engine/content/ComponentType.h"
#include "engine/draw/Screen.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/ScrollView.h"
#include "ui/helpers/GuiConfigsInfo.h"

namespace hearth {

HEARTHFOLD_COMPONENT(InventoryMiniCell);

namespace {

ItemDragController& Drag() {
    return GameRegister::Get<ItemDragController>();
}
InventoryPanel& Strip() {
    return *MergeMenu::Get().InventoryPanel;
}

}  // namespace

void InventoryMiniCell::Init(const Shared<GridItem>& item) {
    item_ = item;
    GuiConfigsInfo::Instance().GridIconSettingsConfig.Show(item->ItemRes->iconKey, *Icon, item->IconSprite());
}

int InventoryMiniCell::Ix() const {
    return PlaceOf(Uid(), GameRegister::Get<CurrentBoardContext>().Inventory());
}

// Zero size rather than inactivity: the object stays active while its item is dragged.
void InventoryMiniCell::Hide(bool hidden) {
    Rect().SetSizeDelta(hidden ? Vector2() : Strip().DefaultCellSize());
}

Ref<RectTransform> InventoryMiniCell::CreateDraggingItem() {
    RectTransform& copy = MergeMenu::Get().CreateItemCellCopy(item_);
    copy.SetPosition(GetTransform().Position());
    return &copy;
}

void InventoryMiniCell::OnPointerClick(const PointerEvent& event) {
    // A tap doesn't count while a finger is dragging or rolling from this cell.
    if (event.isMistaken || finger_ != PointerEvent::NoFinger || !item_) return;
    Sounds::Get().Play("ItemFromInventory");
    MergeMenu::Get().TurnToItems();  // what has been sold may lie on the last free cell
    GameRegister::Get<BoardController>().MoveFromInventoryByUid(item_->uid);
}

void InventoryMiniCell::OnDragExpected(const PointerEvent& event) {
    Strip().ScrollRect->OnDragExpected(event);
}

void InventoryMiniCell::OnBeginDrag(const PointerEvent& event) {
    if (finger_ != PointerEvent::NoFinger) return;
    finger_ = event.finger;
    isScrolling_ = true;
    Strip().ScrollRect->OnBeginDrag(event);
}

void InventoryMiniCell::OnDrag(const PointerEvent& event) {
    if (event.finger != finger_) return;
    if (isScrolling_) {
        // The upper edge on the screen: at y 300, with height 100 and canvas scale 2, it is 300 +
        // 100 * 2 * 0.5 = 400.
        const float top = GetTransform().Position().y + Rect().Height() * Screen::Get().CanvasScale() * 0.5f;
        if (event.place.y < top) return Strip().ScrollRect->OnDrag(event);
        isScrolling_ = false;
        Strip().ScrollRect->OnEndDrag(event);
        // An item without a slot never reaches BeginDrag. After a refusal the finger is let go, so
        // its later moves and its lifting are ignored here.
        if (Ix() == -1 || !Drag().BeginDrag(this, event)) finger_ = PointerEvent::NoFinger;
    }
    Drag().OnDrag(event);
}

void InventoryMiniCell::OnEndDrag(const PointerEvent& event) {
    if (event.finger != finger_) return;
    finger_ = PointerEvent::NoFinger;
    if (isScrolling_)
        Strip().ScrollRect->OnEndDrag(event);
    else
        Drag().EndDrag(event);
}

}  // namespace hearth
