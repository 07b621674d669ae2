/*
 * Boils several flags down to one state and shows it on the target graphic. Pointer events and
 * SetInteractable change a flag and then call RefreshState, which works the state out anew and
 * hands it to ShowState.
 */
#include "engine/ui/Control.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"

namespace hearth {

Color ControlColors::For(ControlState state) const {
    switch (state) {
        case ControlState::Normal:
            return normal;
        case ControlState::Highlighted:
            return highlighted;
        case ControlState::Pressed:
            return pressed;
        case ControlState::Selected:
            return selected;
        case ControlState::Disabled:
            return disabled;
    }
    return White;
}

// Climbs from its own object to the top; a single enabled group that is switched off is enough for
// a no, while a disabled group doesn't count.
bool Control::IsInteractable() const {
    if (!isInteractable_ || !IsActiveAndEnabled()) return false;
    for (const SceneObject* object = &Object(); object; object = object->Parent())
        if (const Ref<CanvasGroup> group = object->Get<CanvasGroup>())
            if (group->IsEnabled() && !group->IsInteractable()) return false;
    return true;
}

void Control::SetInteractable(bool interactable) {
    if (isInteractable_ == interactable) return;
    isInteractable_ = interactable;
    // An inactive control shows nothing new; OnEnabled catches up.
    if (IsActiveAndEnabled()) RefreshState();
}

void Control::RefreshState(bool atOnce) {
    // The first match wins: a control that is pressed with the pointer over it shows Pressed, and
    // Disabled beats everything.
    const ControlState state = !IsInteractable() ? ControlState::Disabled
                               : isPressed_      ? ControlState::Pressed
                               : IsSelected()    ? ControlState::Selected
                               : isOver_         ? ControlState::Highlighted
                                                 : ControlState::Normal;
    // With atOnce even an unchanged state is shown, which OnEnabled needs: state_ begins as Normal
    // before the graphic has been given that look.
    if (state == state_ && !atOnce) return;
    state_ = state;
    ShowState(state, atOnce);
}

void Control::ShowState(ControlState state, bool atOnce) {
    if (!graphic_) return;
    if (look_ == ControlLook::Tint) graphic_->CrossFade(colors_.For(state), atOnce ? 0 : colors_.fadeSeconds);
    if (look_ != ControlLook::Sprites) return;
    const Ref<Image> image = graphic_.As<Image>();
    if (!image) return;
    // Remembered before the first exchange, so that Normal, and any state without a sprite, can
    // bring it back.
    if (!ownSprite_) ownSprite_ = image->GetSprite();
    const Ref<Sprite> sprite = state == ControlState::Highlighted ? sprites_.highlighted
                               : state == ControlState::Pressed   ? sprites_.pressed
                               : state == ControlState::Selected  ? sprites_.selected
                               : state == ControlState::Disabled  ? sprites_.disabled
                                                                  : ownSprite_;
    image->SetSprite(sprite ? sprite : ownSprite_);
}

void Control::OnBuilt() {
    // A graphic that is already bound is kept.
    if (!graphic_) graphic_ = Object().Get<Graphic>();
}

void Control::OnEnabled() {
    RefreshState(true);
}

void Control::OnDisabled() {
    // Otherwise a control switched off under the finger would come back pressed. The new look
    // waits for OnEnabled.
    isPressed_ = isOver_ = false;
}

void Control::OnPointerDown(const PointerEvent& event) {
    isPressed_ = !event.isMistaken;
    RefreshState();
}
void Control::OnPointerUp(const PointerEvent&) {
    isPressed_ = false;
    RefreshState();
}
void Control::OnPointerEnter(const PointerEvent&) {
    isOver_ = true;
    RefreshState();
}
void Control::OnPointerExit(const PointerEvent&) {
    isOver_ = false;
    RefreshState();
}

}  // namespace hearth
