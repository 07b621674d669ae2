/*
 * Gives a newly selected element double size and the one before it the normal size, then has the
 * row arranged on each check.
 */
#include "ui/widgets/SelectionResizer.h"

#include "engine/content/ComponentType.h"

namespace hearth {

HEARTHFOLD_COMPONENT(SelectionResizer);

void SelectionResizer::CheckSelection() {
    const std::vector<Ref<RectTransform>> elements = scrollView->Elements();
    const int selected = scrollView->SelectedIndex(), count = static_cast<int>(elements.size());
    if (selected != previousIndex_ && selected < count) {
        // The row may have become shorter since, so the old index is checked too.
        if (previousIndex_ < count) elements[previousIndex_]->SetSizeDelta({itemWidth, itemHeight});
        elements[selected]->SetSizeDelta({2 * itemWidth, 2 * itemHeight});
        previousIndex_ = selected;
    }
    scrollView->Arrange(true);
}

}  // namespace hearth
