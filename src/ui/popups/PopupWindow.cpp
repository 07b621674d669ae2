/*
 * Gives derived windows their opening, closing, sounds and back key. OnBuilt adds the window to
 * Windows and finds its parts, Open and Close leave the movement to PopupAnimations, and OnEnabled
 * and OnDisabled keep the back key's list in step with the object. An override of these hooks has
 * to call the base version to keep that working.
 */
#include "ui/popups/PopupWindow.h"

#include "core/GameRegister.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointers.h"
#include "ui/helpers/UiUtils.h"
#include "ui/popups/BackActionRegistry.h"
#include "ui/popups/Windows.h"

namespace hearth {

namespace {

// What is switched off in the window may never be needed.
void AddShown(const SceneObject& object, std::vector<Ref<Image>>& images) {
    // The object passed in isn't tested for being active, so a window can be prepared while it is
    // still switched off; only its children are.
    if (const Ref<Image> image = object.Get<Image>()) images.push_back(image);
    for (const auto& child : object.Children())
        if (child->IsSelfActive()) AddShown(*child, images);
}

}  // namespace

void PopupWindow::Open(Action onShown, PopupAnimationKind kind) {
    // PopupAnimations checks this too, but the sound would then play for a call that does nothing.
    if (IsAnimating()) return;
    PopupAnimations::Show(*this, kind, std::move(onShown));
    Sounds::Get().Play("WindowOpen");
}

void PopupWindow::Close(Action onHidden, PopupAnimationKind kind) {
    if (IsAnimating() || !IsActiveAndEnabled()) return;
    // Without a panel onHidden has already run when this returns, before the sound below.
    PopupAnimations::Hide(*this, kind, std::move(onHidden));
    Sounds::Get().Play("WindowClose");
}

void PopupWindow::DrawAhead() {
    std::vector<Ref<Image>> images;
    AddShown(Object(), images);
    UiUtils::DrawAhead(images);
}

void PopupWindow::OnBuilt() {
    Windows::Add(*this, coversScreen ? Windows::Kind::Covering : Windows::Kind::InNobodysWay);
    // A reference that is already set wins; the name is only used to fill an empty one.
    if (const Ref<SceneObject> panel = Object().Find("Panel"); panel && !popupTransform_)
        popupTransform_ = &panel->Rect();
    if (const Ref<SceneObject> dimmer = Object().Find("Dimmer"); dimmer && !dimmer_) dimmer_ = dimmer->Get<Image>();
}

void PopupWindow::OnEnabled() {
    Pointers::Get().ForgiveHaste(Object());
    // OnBack is virtual, so the key reaches the override of the derived window. OnDisabled must
    // name the same object and method, or the entry wouldn't be found.
    GameRegister::Get<BackActionRegistry>().Register({this, &PopupWindow::OnBack});
}

void PopupWindow::OnDisabled() {
    GameRegister::Get<BackActionRegistry>().Unregister({this, &PopupWindow::OnBack});
}

}  // namespace hearth
