#pragma once

#include <vector>

#include "engine/animation/Animator.h"
#include "engine/frame/Tween.h"
#include "location/people/FacingBody.h"
#include "location/walking/AbstractNavigation.h"

namespace hearth {

// Turns the body of somebody of the home to where they walk, and lets their animator walk as fast.
//
// The home has places, and people have directions in which they look. Those are as we see the ground: x to our right, z
// away from us. So (0, 0, -1) looks out of the picture.
class IsoAnimationController final : public Component {
    BOOST_DESCRIBE_CLASS(IsoAnimationController, (Component), (), (),
                         (rotateDisable_, dependentAnimators_, speedDampTime_, turnLerpSpeed_))

public:
    static Vector3 DirectionOf(Vector3 placeDifference);

    // They walk backwards.
    bool InverseDirection = false;

    float Heading() const { return body_->Heading(); }  // as FacingBody has it

    // At once with speed 0, else a little way towards it; to be called every frame then.
    void TurnAgent(Vector3 direction, float speed);
    // In its own time. A turn by 45 degrees or less is over so soon that nobody needs to hear of it.
    void TurnAgent(Vector3 direction, Action onTurnStart, Action onCompleteTurn);

protected:
    void OnBuilt() override;
    void OnFrame() override;

private:
    bool rotateDisable_ = false;                     // walking changes neither body nor animator
    std::vector<Ref<Animator>> dependentAnimators_;  // they walk along
    float speedDampTime_ = 0.1f;
    float turnLerpSpeed_ = 7.5f;

    Ref<Animator> animator_;
    Ref<FacingBody> body_;
    Ref<AbstractNavigation> navigation_;
    TweenHandle turn_;
};

}  // namespace hearth
