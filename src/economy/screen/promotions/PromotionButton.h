#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class PromotionPopup;
class Text;

// Around the home, while the promotion of its window can be had: "+10".
class PromotionButton : public Component {
    BOOST_DESCRIBE_CLASS(PromotionButton, (Component), (popup, countText, OnClick), (), ())

public:
    Ref<PromotionPopup> popup;
    Ref<Text> countText;

    // After the log-in. Until then it isn't seen.
    void Init();
    void OnClick();

private:
    void OnProfileUpdated(bool, bool);
};

}  // namespace hearth
