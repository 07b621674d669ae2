#pragma once

#include "board/screen/IItemDropTarget.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/ui/PointerEvents.h"

namespace hearth {

// The free area of the inventory's strip: what is dropped there is put aside.
class InventorySlotCell : public Component, public IItemDropTarget, public IPointerEnter, public IPointerExit {
    BOOST_DESCRIBE_CLASS(InventorySlotCell, (Component), (), (), ())

public:
    void OnItemDrop(const IDraggableCell& source) override;
    void OnPointerEnter(const PointerEvent& event) override;
    void OnPointerExit(const PointerEvent& event) override;
};

// On the cell of an item that is there already: a dropped item goes before or after it, and one that was in the strip
// changes places with it.
class InventoryOccupiedSlotCell : public InventorySlotCell {
    BOOST_DESCRIBE_CLASS(InventoryOccupiedSlotCell, (InventorySlotCell), (), (), ())

public:
    void OnItemDrop(const IDraggableCell& source) override;
};

}  // namespace hearth
