/*
 * Ties a cell to a fixed place and turns presses into calls of onClick_ with the slot's index. A
 * click reports ordinary items, while a selected item with UseOnDoubleTap is left to
 * OnPointerDown. SetItem passes on the index from Init, so Init goes first.
 */
#include "board/screen/SimpleSlotCell.h"

#include "engine/base/Clock.h"
#include "engine/content/ComponentType.h"

namespace hearth {

HEARTHFOLD_COMPONENT(SimpleSlotCell);

namespace {

constexpr double DoubleTapSeconds = 0.3;

}  // namespace

bool SimpleSlotCell::IsEmpty() const {
    return !cell_ || !cell_->Item();
}

void SimpleSlotCell::Init(int ix, Callback<void(int)> onClick) {
    ix_ = ix;
    onClick_ = std::move(onClick);
}

void SimpleSlotCell::SetItem(Ref<hearth::ItemCell> cell, bool isInbox) {
    cell_ = cell;
    if (!cell) return;
    cell->Init(ix_, isInbox);
    cell->GetTransform().SetPosition(GetTransform().Position());
    if (isHidden_) cell->IsHidden = true;
    cell->UpdateItemView();
}

void SimpleSlotCell::SetHidden(bool hidden) {
    isHidden_ = hidden;
    if (cell_) cell_->Hide(hidden);
}

void SimpleSlotCell::OnPointerDown(const PointerEvent& event) {
    if (event.isMistaken || !isSelected_ || IsEmpty() || !cell_->Item()->ItemRes->UseOnDoubleTap) return;
    const double now = Clock::Get().UnscaledTime();
    // A press at 10.0 opens a window until 10.3: one at 10.2 uses the item, while one at 10.4 only
    // opens a new window.
    if (now > secondPressUntil_)
        secondPressUntil_ = now + DoubleTapSeconds;
    else
        onClick_.CallIfAlive(ix_);
}

void SimpleSlotCell::OnPointerClick(const PointerEvent& event) {
    if (!event.isMistaken && !IsEmpty() && !(isSelected_ && cell_->Item()->ItemRes->UseOnDoubleTap))
        onClick_.CallIfAlive(ix_);
}

void SimpleSlotCell::OnFrame() {
    if (cell_) cell_->GetTransform().SetPosition(GetTransform().Position());
}

}  // namespace hearth
