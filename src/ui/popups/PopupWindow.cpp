#include "ui/popups/PopupWindow.h"

#include "core/GameRegister.h"
#include "engine/sound/Sounds.h"
#include "ui/popups/BackActionRegistry.h"

namespace hearth {

void PopupWindow::Open(Action onShown, PopupAnimationKind kind) {
    PopupAnimations::Show(*this, kind, std::move(onShown));
    Sounds::Get().Play("WindowOpen");
}

void PopupWindow::Close(Action onHidden, PopupAnimationKind kind) {
    PopupAnimations::Hide(*this, kind, std::move(onHidden));
    Sounds::Get().Play("WindowClose");
}

void PopupWindow::OnEnabled() {
    GameRegister::Get<BackActionRegistry>().Register({this, &PopupWindow::OnBack});
}

void PopupWindow::OnDisabled() {
    GameRegister::Get<BackActionRegistry>().Unregister({this, &PopupWindow::OnBack});
}

}  // namespace hearth
