/*
 * Fades another object in when this one is enabled and out when it is disabled.
 */
#include "location/things/FadeControllerFromAnimation.h"

#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

HEARTHFOLD_COMPONENT(FadeControllerFromAnimation);

void FadeControllerFromAnimation::OnEnabled() {
    if (!fadeController_) return;
    fadeController_->SetAlpha(0);
    fadeController_->Object().SetActive(true);
    fadeController_->FadeTo(1, fadeInTime_);
}

void FadeControllerFromAnimation::OnDisabled() {
    if (!fadeController_) return;
    // The object is switched off only when the fade ends. Full alpha returns after that, unseen,
    // for whoever shows it next.
    fadeController_->FadeTo(0, fadeOutTime_, {[fade = fadeController_] {
                                fade->Object().SetActive(false);
                                fade->SetAlpha(1);
                            }});
}

}  // namespace hearth
