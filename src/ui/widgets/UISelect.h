#pragma once

#include "engine/ui/SnapScrollView.h"

namespace hearth {

class Text;

// A row of characters to choose from: the one in the middle stands larger, and its name is shown.
class UISelect : public Component {
    BOOST_DESCRIBE_CLASS(UISelect, (Component), (OnSelectionChanage, curSelectCharName), (), ())

public:
    Ref<Text> curSelectCharName;

    // Bound to the row's onSelect.
    void OnSelectionChanage();

protected:
    void OnBuilt() override;
    void OnEnabled() override { scrollRect_->StartArranging(); }
    void OnDisabled() override { scrollRect_->StopArranging(); }
    void OnFrame() override;

private:
    void ResizeItems();

    Ref<SnapScrollView> scrollRect_;  // on its object or below
    int previousIndex_ = 1;
};

}  // namespace hearth
