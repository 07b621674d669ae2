/*
 * On entry into a state, writes the chosen numbers into the animator and then lets the character's
 * controller clean up.
 */
#include "location/people/StateObserver.h"

#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

HEARTHFOLD_COMPONENT(StateObserver);

void StateObserver::OnStateEntered(Animator& animator) {
    if (changedState_) animator.SetNumber("State", static_cast<float>(state_));
    if (changedSubState_) animator.SetNumber("SubState", static_cast<float>(subState_));
    if (!resetAnimationAndItems_) return;
    if (!controller_) controller_ = Object().GetAbove<CharacterAnimationController>();
    if (!controller_) return;
    // Both resets come before the controller hears of the main state, which it does only where
    // State is written.
    controller_->ResetItems();
    controller_->ResetAnimation();
    if (changedState_) controller_->OnMainStateEnter();
}

}  // namespace hearth
