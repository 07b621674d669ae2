#pragma once

#include <string>

#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace hearth {

// A button with words and a number on it. Parts that the layout leaves out are skipped.
class CommonButton : public Component {
    BOOST_DESCRIBE_CLASS(CommonButton, (Component), (label, value, image, button, group), (), ())

public:
    Ref<Text> label, value;
    Ref<Image> image;
    Ref<Button> button;
    Ref<CanvasGroup> group;

    Ref<RectTransform> LabelRect() const { return label ? Ref<RectTransform>(&label->Rect()) : nullptr; }
    void SetInteractable(bool on);
    void SetListener(Action onClick);  // in place of any earlier one
    void SetLabel(const std::string& text);
    void SetValue(const std::string& text);
    void DisableLabel();
    void DisableValue();
    // With `disableOnZero` the button is switched off once it can't be seen any more.
    void DOFade(float from, float to, bool disableOnZero);
};

}  // namespace hearth
