/*
 * Passes texts, clicks and fades on to whichever parts the layout has given the button. Setting a
 * text also enables it again, so SetLabel and SetValue undo DisableLabel and DisableValue.
 */
#include "ui/widgets/CommonButton.h"

#include "engine/content/ComponentType.h"
#include "engine/ui/GraphicTweens.h"

namespace hearth {

HEARTHFOLD_COMPONENT(CommonButton);

namespace {

void Show(const Ref<Text>& label, const std::string& text) {
    if (!label) return;
    label->SetText(text);
    label->SetEnabled(true);
}

}  // namespace

void CommonButton::SetInteractable(bool on) {
    if (button) button->SetInteractable(on);
}

void CommonButton::SetListener(Action onClick) {
    if (!button) return;
    // Removes every listener of the button, including those added elsewhere.
    button->Clicked.Clear();
    button->Clicked.Add(std::move(onClick));
}

void CommonButton::SetLabel(const std::string& text) {
    Show(label, text);
}

void CommonButton::SetValue(const std::string& text) {
    Show(value, text);
}

void CommonButton::DisableLabel() {
    if (label) label->SetEnabled(false);
}

void CommonButton::DisableValue() {
    if (value) value->SetEnabled(false);
}

// Jumps to `from` and fades to `to` in 0.3 seconds. It doesn't switch the object on, so a button
// that vanished earlier must be activated by the caller.
void CommonButton::DOFade(float from, float to, bool disableOnZero) {
    if (!group) return;
    // Two fades at once would both write the same alpha.
    Tweens::Get().Stop(*group);
    group->SetAlpha(from);
    const bool vanishes = to <= 0 && disableOnZero;
    FadeTo(*group, to, 0.3)
        .OnComplete({this,
                     [this, vanishes] {
                         if (vanishes) Object().SetActive(false);
                     }})
        .Start();
}

}  // namespace hearth
