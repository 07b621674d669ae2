/*
 * Shows, fades and hides the bound scene object, and keeps it active against SetVisible(false)
 * while anybody holds it.
 */
#include "notices/LoadingOverlay.h"

#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GraphicTweens.h"

namespace hearth {

void LoadingOverlay::Bind(Ref<SceneObject> overlay) {
    overlay_ = overlay;
    group_ = overlay ? overlay->Get<CanvasGroup>() : nullptr;
}

Holds::Hold LoadingOverlay::Hold() {
    // An overlay that is already up keeps its alpha; a hidden one becomes active at once, and
    // fades in over one second after waiting one.
    if (!IsShown()) ShowFaded(1, 1);
    return holds_.Take([overlay = overlay_] {
        if (overlay) overlay->SetActive(false);
    });
}

bool LoadingOverlay::IsShown() const {
    return overlay_ && overlay_->IsActive();
}

// Callers check overlay_ first, as this doesn't. An earlier fade is stopped, or it would go on
// changing the alpha set here.
void LoadingOverlay::ShowAt(float alpha) {
    Tweens::Get().Stop(*group_);
    group_->SetAlpha(alpha);
    overlay_->SetActive(true);
}

void LoadingOverlay::Show() {
    if (overlay_) ShowAt(1);
}

void LoadingOverlay::ShowFaded(double delay, double fadeDuration) {
    if (!overlay_) return;
    ShowAt(0);
    FadeTo(*group_, 1, fadeDuration).Wait(delay).Start();
}

void LoadingOverlay::SetVisible(bool isVisible) {
    // While held, even a false activates the object.
    if (overlay_) overlay_->SetActive(isVisible || IsHeld());
}

void LoadingOverlay::Shake(double duration) {
    if (!overlay_) return;
    Transform& place = overlay_->GetTransform();
    Tweens::Get().Stop(place);
    ShakePosition(place, {0.1f, 0.1f, 0.1f}, duration)
        .OnComplete([overlay = overlay_] { overlay->SetActive(false); })
        .Start();
}

}  // namespace hearth
