/*
 * Decides where an item goes when it is dropped on the strip. Entering and leaving a cell tells
 * the drag controller which target is under the finger, and OnItemDrop then passes the move to the
 * board's rules. The free area needs no position, while an occupied cell works one out from its
 * own slot.
 */
#include "board/screen/inventory/InventorySlotCell.h"

#include "board/rules/BoardController.h"
#include "board/screen/ItemDragController.h"
#include "board/screen/inventory/InventoryMiniCell.h"
#include "core/GameRegister.h"
#include "engine/content/ComponentType.h"

namespace hearth {

HEARTHFOLD_COMPONENT(InventorySlotCell);
HEARTHFOLD_COMPONENT(InventoryOccupiedSlotCell);

void InventorySlotCell::OnItemDrop(const IDraggableCell& source) {
    BoardController& board = GameRegister::Get<BoardController>();
    // The source's Ix is a board cell in the first case and an inventory slot in the second.
    if (source.IsGridItem())
        board.MoveToInventory(source.Ix(), -1);
    else
        board.SwapInventorySlots(source.Ix(), source.Ix());
}

void InventorySlotCell::OnPointerEnter(const PointerEvent& event) {
    GameRegister::Get<ItemDragController>().SetDropTarget(this, event);
}

void InventorySlotCell::OnPointerExit(const PointerEvent& event) {
    GameRegister::Get<ItemDragController>().ClearDropTarget(this, event);
}

void InventoryOccupiedSlotCell::OnItemDrop(const IDraggableCell& source) {
    const int ix = Object().Get<InventoryMiniCell>()->Ix();
    if (ix == -1) return InventorySlotCell::OnItemDrop(source);  // that one has just been handed in
    BoardController& board = GameRegister::Get<BoardController>();
    if (!source.IsGridItem()) return board.SwapInventorySlots(source.Ix(), ix);
    const Ref<RectTransform> dragged = GameRegister::Get<ItemDragController>().DraggingItem;
    // Without a dragged copy this is false, and the item goes after the cell.
    const bool isBefore = dragged && dragged->Position().x < GetTransform().Position().x;
    // On the cell of slot 2, a drop left of its position goes to slot 2 and another to slot 3.
    board.MoveToInventory(source.Ix(), isBefore ? ix : ix + 1);
}

}  // namespace hearth
