#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class IPromotion;
class Text;

// Around the home, while what its window promotes can be had: "+10", "2 d 14 h".
class PromotionButton : public Component {
    BOOST_DESCRIBE_CLASS(PromotionButton, (Component), (popup, label, OnClick), (), ())

public:
    Ref<IPromotion> popup;
    Ref<Text> label;

    // After the log-in. Until then it isn't seen.
    void Init();
    void OnClick();

private:
    void Refresh();

    bool isInitialized_ = false;
};

}  // namespace hearth
