#pragma once

#include "engine/animation/StateBehaviour.h"
#include "location/people/CharacterAnimationController.h"

namespace hearth {

// Stands beside the animator of somebody of the home. When its state begins, above all the main one, it ends the
// reaction that led there and lets the controller begin the next one.
class StateObserver final : public StateBehaviour {
    BOOST_DESCRIBE_CLASS(StateObserver, (StateBehaviour), (), (),
                         (resetAnimationAndItems_, state_, changedState_, subState_, changedSubState_))

public:
    void OnStateEntered(Animator& animator) override;

private:
    bool resetAnimationAndItems_ = true;
    int state_ = 0, subState_ = 0;  // what the animator's parameters become, if they change
    bool changedState_ = true, changedSubState_ = false;

    Ref<CharacterAnimationController> controller_;
};

}  // namespace hearth
