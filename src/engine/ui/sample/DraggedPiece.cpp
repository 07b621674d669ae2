/*
 * Lets a piece be dragged from slot to slot. The start of the drag adds the canvas and canvas
 * group that its end uses without asking, so the two must come in that order.
 */
#include "engine/ui/sample/DraggedPiece.h"

#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"

namespace hearth {

HEARTHFOLD_COMPONENT(DraggedPiece);

// Above everything, and so that the pointer sees the slots underneath.
void DraggedPiece::OnBeginDrag(const PointerEvent&) {
    Object().GetOrAdd<Canvas>()->SetOrder(10);
    Object().GetOrAdd<CanvasGroup>()->SetBlocksPointer(false);
    // Otherwise a shrinking left from the last drop would work against the growing.
    Tweens::Get().Stop(GetTransform());
    ScaleTo(GetTransform(), 1.2f, 0.15).With(EaseKind::OutBack).Start();
}

void DraggedPiece::OnDrag(const PointerEvent& event) {
    GetTransform().SetPosition(event.place);
}

void DraggedPiece::OnEndDrag(const PointerEvent& event) {
    // A taken slot is refused, the piece's own included, and the parent stays.
    if (event.under && event.under->Name() == "Slot" && event.under->ChildCount() == 0)
        Object().SetParent(event.under.Get(), true);
    Object().Get<CanvasGroup>()->SetBlocksPointer(true);
    ScaleTo(GetTransform(), 1, 0.2).Start();
    // Goes to the zero place of its parent, new or old; order 10 is kept until it arrives.
    AnchoredMoveTo(Rect(), {}, 0.3)
        .With(EaseKind::OutBack)
        .OnComplete({this, [this] { Object().Get<Canvas>()->FollowTree(); }})
        .Start();
}

}  // namespace hearth
