#pragma once

#include "board/screen/IDraggableCell.h"
#include "data/model/GridItem.h"
#include "engine/ui/PointerEvents.h"
#include "ui/widgets/CommonCell.h"

namespace hearth {

// An item in the inventory's strip. A tap puts it on the board, a drag sideways rolls the strip, and one upwards takes
// the item out.
class InventoryMiniCell : public CommonCell,
                          public IDraggableCell,
                          public IPointerClick,
                          public IDragExpected,
                          public IBeginDrag,
                          public IDrag,
                          public IEndDrag {
    BOOST_DESCRIBE_CLASS(InventoryMiniCell, (CommonCell), (), (), ())

public:
    void Init(const Shared<GridItem>& item);
    const Shared<GridItem>& Item() const { return item_; }

    int Ix() const override;  // -1 when an order has taken it, which still flies
    int Uid() const override { return item_ ? item_->uid : -1; }
    bool IsGridItem() const override { return false; }
    // The strip closes the gap meanwhile.
    void Hide(bool hidden) override;
    void ResetEffects() override {}
    Ref<RectTransform> CreateDraggingItem() override;

    void OnPointerClick(const PointerEvent& event) override;
    void OnDragExpected(const PointerEvent& event) override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;

private:
    Shared<GridItem> item_;
    int finger_ = PointerEvent::NoFinger;  // that drags it, or rolls the strip
    bool isScrolling_ = false;
};

}  // namespace hearth
