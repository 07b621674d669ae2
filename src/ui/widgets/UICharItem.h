#pragma once

#include "engine/base/Random.h"
#include "engine/ui/SnapScrollView.h"

namespace hearth {

// An element of UISelect: a tap on it turns the row to some other one, and the next tap back to the first.
class UICharItem : public Component {
    BOOST_DESCRIBE_CLASS(UICharItem, (Component), (OnItemClick), (), ())

public:
    void OnItemClick() {
        target_ = target_ != 0 ? 0 : Random::Get().Int(1, 6);
        scrollView_->ScrollTo(target_);
    }

protected:
    void OnBuilt() override;

private:
    Ref<SnapScrollView> scrollView_;  // on its object or above
    int target_ = 0;
};

}  // namespace hearth
