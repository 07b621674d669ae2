#include "ui/widgets/DragSplitter.h"

#include <cmath>

#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/SnapScrollView.h"

namespace hearth {

HEARTHFOLD_COMPONENT(DragSplitter);

template <class Deed>
void DragSplitter::HandOn(const Deed& deed) const {
    if (isSideways_)
        deed(*sideways);
    else if (column_)
        deed(*column_);
}

void DragSplitter::OnBeginDrag(const PointerEvent& event) {
    column_ = Object().GetAbove<ScrollView>();
    isSideways_ = std::abs(event.moved.x) > std::abs(event.moved.y);
    HandOn([&](auto& view) { view.OnBeginDrag(event); });
}
void DragSplitter::OnDrag(const PointerEvent& event) {
    HandOn([&](auto& view) { view.OnDrag(event); });
}
void DragSplitter::OnEndDrag(const PointerEvent& event) {
    HandOn([&](auto& view) { view.OnEndDrag(event); });
}

}  // namespace hearth
