#pragma once

#include "engine/ui/SnapScrollView.h"

namespace hearth {

// Draws the selected element of a snapping row twice as large as the others.
class SelectionResizer : public Component {
    BOOST_DESCRIBE_CLASS(SelectionResizer, (Component), (Init, scrollView, itemWidth, itemHeight), (), ())

public:
    Ref<SnapScrollView> scrollView;
    float itemWidth = 100, itemHeight = 100;

    // When another element was selected.
    void Init() { CheckSelection(); }

private:
    void CheckSelection();

    int previousIndex_ = 0;
};

}  // namespace hearth
