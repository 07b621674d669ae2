#pragma once

#include "board/screen/ItemCell.h"
#include "engine/ui/PointerEvents.h"

namespace hearth {

// A fixed place on the screen that shows an item and can be tapped.
class SimpleSlotCell : public Component, public IPointerDown, public IPointerClick {
    BOOST_DESCRIBE_CLASS(SimpleSlotCell, (Component), (), (), ())

public:
    virtual int Ix() const { return ix_; }
    Ref<hearth::ItemCell> ItemCell() const { return cell_; }
    bool IsEmpty() const;  // no cell, or nothing in it

    virtual void Init(int ix, Callback<void(int)> onClick);
    // None takes it away. The cell then shows what lies at this slot's place, of the inbox if it says so.
    void SetItem(Ref<hearth::ItemCell> cell, bool isInbox);
    virtual void SetSelected(bool selected) { isSelected_ = selected; }
    // Whatever lies there.
    virtual void SetHidden(bool hidden);

    // Some items are only used by two quick presses, so that no tap wastes them.
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerClick(const PointerEvent& event) override;

protected:
    void OnFrame() override;

private:
    int ix_ = -1;
    Ref<hearth::ItemCell> cell_;
    Callback<void(int)> onClick_;
    bool isSelected_ = false, isHidden_ = false;
    double secondPressUntil_ = 0;
};

}  // namespace hearth
