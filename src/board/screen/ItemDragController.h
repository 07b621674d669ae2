#pragma once

#include <map>
#include <utility>

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"
#include "engine/ui/PointerEvents.h"

namespace hearth {

class IDraggableCell;
class IItemDropTarget;

// Carries one item at a time under the finger: a copy of its cell follows, the item itself is hidden, and whoever is
// entered becomes the target of the drop. What a drop means, the rules of the board decide. Other fingers that rest on
// the board meanwhile change nothing.
//
// When the finger lets go, whoever shows what became of the drop takes the copy, brings it to its place and hands it
// back to the board's window. Meanwhile the next item can be picked up.
class ItemDragController {
public:
    bool BeginDrag(Ref<IDraggableCell> cell, const PointerEvent& event);
    void OnDrag(const PointerEvent& event);
    // One that the player did not end, as when the board closes under it, is no drop.
    void EndDrag(const PointerEvent& event);
    // The item stays where it was.
    void CancelDrag();

    void SetDropTarget(Ref<IItemDropTarget> target, const PointerEvent& event);
    // Only if it is still this one: the next target may have been entered already.
    void ClearDropTarget(const Ref<IItemDropTarget>& target, const PointerEvent& event);

    bool IsDragging = false;          // the finger holds it
    Ref<RectTransform> DraggingItem;  // the copy; none while nothing is dragged
    // It is the caller's from now on.
    Ref<RectTransform> TakeDraggingItem() { return std::exchange(DraggingItem, nullptr); }
    // Back to the window's pool.
    void ReturnDraggingItem();
    int DraggedUid() const;  // while the finger holds it; else -1
    bool IsDraggingUid(int uid) const { return uid != -1 && uid == DraggedUid(); }

    Event<int> DragStarted, DragEnded;  // with the item's uid; -1 when there was none

private:
    int SourceUid() const;
    bool IsStillThere() const;
    void CheckTarget();

    Ref<IDraggableCell> source_;
    int uid_ = -1;  // of what was picked up: its cell may hold something else by now
    int finger_ = 0;
    std::map<int, Ref<IItemDropTarget>> targets_;  // what each finger is over
};

}  // namespace hearth
