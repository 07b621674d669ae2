/*
 * Keeps the selected character of a row larger than the others and shows its name. The row's
 * callback sets the name and the size; the check in each frame catches changes of the index in
 * between. Both end in ResizeItems, which remembers the index it enlarged.
 */
#include "ui/widgets/UISelect.h"

#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Text.h"

namespace hearth {

HEARTHFOLD_COMPONENT(UISelect);

namespace {

constexpr Vector2 Size{250, 700}, SelectedSize = Size * 1.2f;

}  // namespace

void UISelect::OnBuilt() {
    scrollRect_ = Object().GetBelow<SnapScrollView>(true);
}

void UISelect::OnFrame() {
    if (scrollRect_->SelectedIndex() != previousIndex_) ResizeItems();
}

void UISelect::OnSelectionChanage() {
    const Ref<SceneObject> selected = scrollRect_->SelectedObject();
    if (!selected) return;
    curSelectCharName->SetText(selected->Name());
    ResizeItems();
}

void UISelect::ResizeItems() {
    const std::vector<Ref<RectTransform>> elements = scrollRect_->Elements();
    const int selected = scrollRect_->SelectedIndex(), count = static_cast<int>(elements.size());
    // An empty row has nothing to resize, and previousIndex_ stays, so the next frame tries again.
    if (selected >= count) return;
    if (previousIndex_ < count) elements[previousIndex_]->SetSizeDelta(Size);
    elements[selected]->SetSizeDelta(SelectedSize);
    scrollRect_->Arrange(false);
    previousIndex_ = selected;
}

}  // namespace hearth
