/*
 * Adds dragging, dropping and a selection frame to the tappable slot. A drag that
 * ItemDragController accepts binds the cell to one finger; until that finger lets go, its moves
 * are passed on, other fingers' moves are ignored and clicks are dropped. Pointer enter and exit
 * tell the same controller which cell is the drop target, and a drop ends in BoardController.
 */
#include "board/screen/SlotCell.h"

#include "board/rules/BoardController.h"
#include "board/screen/ItemDragController.h"
#include "board/screen/MergeMenu.h"
#include "core/GameRegister.h"
#include "core/pools/ObjectPool.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/TransformTweens.h"

namespace hearth {

HEARTHFOLD_COMPONENT(SlotCell);

int SlotCell::Uid() const {
    return IsEmpty() ? -1 : ItemCell()->Item()->uid;
}

void SlotCell::Init(int ix, Callback<void(int)> onClick) {
    SimpleSlotCell::Init(ix, std::move(onClick));
    finger_ = PointerEvent::NoFinger;
}

void SlotCell::SetSelected(bool selected) {
    SimpleSlotCell::SetSelected(selected);
    Transform& frame = Selection->GetTransform();
    // The pulse below loops without end, so it is stopped before the frame is hidden or animated
    // anew.
    Tweens::Get().Stop(frame);
    Selection->SetActive(selected);
    if (!selected) return;
    frame.SetLocalScale(0.5f);
    ScaleTo(frame, 1, 0.3).With(EaseKind::OutBack).Start();
    // Waits for the 0.3 s pop from 0.5 to 1, then swings between 1 and 1.05.
    ScaleTo(frame, 1.05f, 1).With(EaseKind::OutSine).Loop(-1, LoopKind::ThereAndBack).Wait(0.3).Start();
}

void SlotCell::Hide(bool hidden) {
    if (ItemCell()) ItemCell()->Hide(hidden);
}

void SlotCell::ResetEffects() {
    if (!ItemCell()) return;
    for (const Ref<SceneObject>& effect : ItemCell()->GlowEffectContainer->ChildrenNow())
        if (const Ref<PooledObject> pooled = effect->Get<PooledObject>()) pooled->Return();
}

Ref<RectTransform> SlotCell::CreateDraggingItem() {
    return &MergeMenu::Get().CreateItemCellCopy(*ItemCell());
}

void SlotCell::OnItemDrop(const IDraggableCell& source) {
    // What was freed may still look like a closed carton: nobody means to merge with that.
    const bool isSeen = !ItemCell() || !ItemCell()->StopUpdate;
    GameRegister::Get<BoardController>().DropOnCell(source.Ix(), source.IsGridItem(), isSeen ? Ix() : -1);
}

void SlotCell::OnPointerClick(const PointerEvent& event) {
    if (finger_ == PointerEvent::NoFinger) SimpleSlotCell::OnPointerClick(event);
}

void SlotCell::OnBeginDrag(const PointerEvent& event) {
    if (IsEmpty() || !ItemCell()->Object().IsActive() || ItemCell()->StopUpdate) return;
    const Shared<GridItem> item = ItemCell()->Item();
    if (item->isLocked || item->isHidden) return;
    // If the controller refuses, finger_ stays unset, and the later drag and end events do nothing
    // here.
    if (GameRegister::Get<ItemDragController>().BeginDrag(this, event)) finger_ = event.finger;
}

void SlotCell::OnDrag(const PointerEvent& event) {
    if (event.finger == finger_) GameRegister::Get<ItemDragController>().OnDrag(event);
}

void SlotCell::OnEndDrag(const PointerEvent& event) {
    if (event.finger != finger_) return;
    // Released before EndDrag, so the cell is already free for whatever that sets off.
    finger_ = PointerEvent::NoFinger;
    GameRegister::Get<ItemDragController>().EndDrag(event);
}

void SlotCell::OnPointerEnter(const PointerEvent& event) {
    GameRegister::Get<ItemDragController>().SetDropTarget(this, event);
}

void SlotCell::OnPointerExit(const PointerEvent& event) {
    GameRegister::Get<ItemDragController>().ClearDropTarget(this, event);
}

}  // namespace hearth
