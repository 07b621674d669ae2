/*
 * An unmistaken tap runs the layout's handler first, then the listeners added by code, each under
 * its own guard.
 */
#include "engine/ui/Button.h"

#include "engine/base/Guard.h"

namespace hearth {

void Button::Click() {
    if (!IsInteractable()) return;
    Guard([&] { onClick_(); }, [&] { return Path(); });
    Guard([&] { Clicked.RaiseStrict(); }, [&] { return Path(); });
}

void Button::OnPointerClick(const PointerEvent& event) {
    if (!event.isMistaken) Click();
}

}  // namespace hearth
