#pragma once

#include "board/screen/IDraggableCell.h"
#include "board/screen/IItemDropTarget.h"
#include "board/screen/SimpleSlotCell.h"

namespace hearth {

// A cell of the board: its item can be dragged away, and others can be dropped on it.
class SlotCell : public SimpleSlotCell,
                 public IDraggableCell,
                 public IItemDropTarget,
                 public IBeginDrag,
                 public IDrag,
                 public IEndDrag,
                 public IPointerEnter,
                 public IPointerExit {
    BOOST_DESCRIBE_CLASS(SlotCell, (SimpleSlotCell), (Selection), (), ())

public:
    Ref<SceneObject> Selection;  // the frame around the selected slot

    int Ix() const override { return SimpleSlotCell::Ix(); }
    int Uid() const override;
    bool IsGridItem() const override { return true; }

    void Init(int ix, Callback<void(int)> onClick) override;
    void SetSelected(bool selected) override;

    void Hide(bool hidden) override;
    void ResetEffects() override;
    Ref<RectTransform> CreateDraggingItem() override;
    void OnItemDrop(const IDraggableCell& source) override;

    void OnPointerClick(const PointerEvent& event) override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnPointerEnter(const PointerEvent& event) override;
    void OnPointerExit(const PointerEvent& event) override;

protected:
    void OnFrame() override {}  // the board's window places the cells of all its slots at once

private:
    int finger_ = PointerEvent::NoFinger;  // that drags its item; others may swipe over the empty cell meanwhile
};

}  // namespace hearth
