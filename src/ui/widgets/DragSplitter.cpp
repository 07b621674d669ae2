/*
 * Passes drag events to the sideways view and to the scroll view above, and lets only one of them
 * begin. The decision is made once, in OnBeginDrag, from the distance moved.
 */
#include "ui/widgets/DragSplitter.h"

#include <cmath>

#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/SnapScrollView.h"

namespace hearth {

HEARTHFOLD_COMPONENT(DragSplitter);

void DragSplitter::OnDragExpected(const PointerEvent& event) {
    // Looked up anew for each drag; it may be null.
    column_ = Object().GetAbove<ScrollView>();
    sideways->OnDragExpected(event);
    if (column_) column_->OnDragExpected(event);
}

void DragSplitter::OnBeginDrag(const PointerEvent& event) {
    // A move of 10 by 4 goes sideways; 10 by 10 goes to the column, as ties do.
    if (std::abs(event.moved.x) > std::abs(event.moved.y))
        sideways->OnBeginDrag(event);
    else if (column_)
        column_->OnBeginDrag(event);
}

// Both know which finger drags them.
void DragSplitter::OnDrag(const PointerEvent& event) {
    sideways->OnDrag(event);
    if (column_) column_->OnDrag(event);
}
void DragSplitter::OnEndDrag(const PointerEvent& event) {
    sideways->OnEndDrag(event);
    if (column_) column_->OnEndDrag(event);
}

}  // namespace hearth
