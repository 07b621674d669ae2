/*
 * Takes one item from pick-up to drop: BeginDrag makes the copy and hides the source, OnDrag moves
 * the copy, and EndDrag or CancelDrag shows the source again and clears the state. The finger that
 * began the drag is remembered, and moves or releases by others are ignored. What each finger is
 * over is noted even when nothing is dragged. The drop itself goes to that target or to the board
 * rules.
 */
#include "board/screen/ItemDragController.h"

#include "board/rules/BoardController.h"
#include "board/rules/BoardScreen.h"
#include "board/screen/MergeMenu.h"
#include "board/screen/SimpleSlotCell.h"
#include "core/GameRegister.h"
#include "engine/base/Log.h"
#include "engine/scene/TransformTweens.h"

namespace hearth {

bool ItemDragController::BeginDrag(Ref<IDraggableCell> cell, const PointerEvent& event) {
    // A second pick-up ends the first without a drop and is itself refused, so the player has to
    // start again.
    if (DraggingItem) {
        CancelDrag();
        LogWarning("Can only drag one item at a time!");
        return false;
    }
    MergeMenu& window = MergeMenu::Get();
    DragStarted.Raise(cell->Uid());
    if (cell->IsGridItem())
        window.UpdateSelectedSlot(cell->Ix());
    else
        window.RemoveSelection();
    DraggingItem = cell->CreateDraggingItem();
    PunchScale(*DraggingItem, {0.12f, 0.12f, 0.12f}, 0.25, 8).Start();  // it comes loose
    source_ = cell;
    uid_ = cell->Uid();
    finger_ = event.finger;
    cell->ResetEffects();
    cell->Hide(true);
    IsDragging = true;
    // The finger may have entered a slot before the drag began, and no new event would come for
    // it.
    CheckTarget();
    return true;
}

void ItemDragController::OnDrag(const PointerEvent& event) {
    if (DraggingItem && IsDragging && event.finger == finger_) DraggingItem->SetPosition(event.place);
}

void ItemDragController::EndDrag(const PointerEvent& event) {
    if (event.finger != finger_) return;
    // What is done until the server has answered would be taken back.
    if (event.isCancelled || BoardScreen::IsAwaitingServer() || !IsStillThere()) return CancelDrag();
    MergeMenu::Get().SellPendingItem();  // another finger may have made room for this one
    // Raised while source_ is still set, since SourceUid gives -1 without it. Listeners may end
    // the drag themselves, hence the check that follows.
    DragEnded.Raise(SourceUid());
    if (!DraggingItem || !IsDragging) return;
    // A local copy, so that the block goes on with the same source even if a drop handler changes
    // the member.
    if (const Ref<IDraggableCell> source = source_) {
        source->Hide(false);
        if (const Ref<IItemDropTarget> target = targets_[finger_])
            target->OnItemDrop(*source);
        else
            GameRegister::Get<BoardController>().DropOnCell(source->Ix(), source->IsGridItem(), -1);
    }
    ReturnDraggingItem();  // unless somebody took it
    source_ = nullptr;
    IsDragging = false;
    // With the source gone, the rules now hear of source -1 and can drop their hover state.
    CheckTarget();
}

void ItemDragController::CancelDrag() {
    // Raised even when nothing is being dragged, then with -1, so listeners must bear an end
    // without a start.
    DragEnded.Raise(SourceUid());
    if (!DraggingItem || !IsDragging) return;
    if (source_) source_->Hide(false);
    ReturnDraggingItem();
    source_ = nullptr;
    IsDragging = false;
}

void ItemDragController::SetDropTarget(Ref<IItemDropTarget> target, const PointerEvent& event) {
    targets_[event.finger] = target;
    if (DraggingItem && IsDragging && event.finger == finger_) CheckTarget();
}

void ItemDragController::ClearDropTarget(const Ref<IItemDropTarget>& target, const PointerEvent& event) {
    if (targets_[event.finger] == target) SetDropTarget(nullptr, event);
}

void ItemDragController::ReturnDraggingItem() {
    if (DraggingItem) MergeMenu::Get().ReturnItemCell(DraggingItem->Object());
    DraggingItem = nullptr;
}

int ItemDragController::SourceUid() const {
    // uid_ is not cleared after a drag; whether it counts depends on source_.
    return source_ ? uid_ : -1;
}

// An order may have taken it meanwhile, or the server brought another board.
bool ItemDragController::IsStillThere() const {
    return source_ && source_->Uid() == uid_ && source_->Ix() != -1;
}

int ItemDragController::DraggedUid() const {
    return IsDragging && DraggingItem ? SourceUid() : -1;
}

void ItemDragController::CheckTarget() {
    // A target of another type, or none, is reported as slot -1.
    const Ref<SimpleSlotCell> slot = targets_[finger_].As<SimpleSlotCell>();
    GameRegister::Get<BoardController>().CheckDropTarget(source_ ? source_->Ix() : -1,
                                                         !source_ || source_->IsGridItem(), slot ? slot->Ix() : -1);
}

}  // namespace hearth
