/*
 * Passes showing and hiding on to PopupWindow's Open and Close; an OK click ends in the virtual
 * Hide, so an override also changes what OK does.
 */
#include "ui/popups/BasePopup.h"

#include "engine/scene/SceneObject.h"
#include "engine/sound/Sounds.h"

namespace hearth {

void BasePopup::Show() {
    Object().SetActive(false);
    Open({this, &BasePopup::OnShown});
}

void BasePopup::Hide(Action onHidden) {
    Close(std::move(onHidden));
}

void BasePopup::OnOkClick() {
    Sounds::Get().Play("Click");
    Hide();
}

}  // namespace hearth
