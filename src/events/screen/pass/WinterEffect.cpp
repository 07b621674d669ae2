/*
 * Plays the "loop" animation each time the component is enabled, if it has an animator.
 */
#include "events/screen/pass/WinterEffect.h"

#include "engine/animation/Animator.h"
#include "engine/content/ComponentType.h"

namespace hearth {

HEARTHFOLD_COMPONENT(WinterEffect);

void WinterEffect::OnEnabled() {
    if (effectAnimator) effectAnimator->Play("loop");
}

}  // namespace hearth
