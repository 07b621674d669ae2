#include "engine/ui/Button.h"

namespace hearth {

void Button::Click() {
    if (!IsInteractable()) return;
    Clicked.Raise();
}

void Button::OnPointerClick(const PointerEvent&) {
    Click();
}

}  // namespace hearth
