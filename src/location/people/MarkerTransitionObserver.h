#pragma once

#include <array>

#include "engine/animation/Animator.h"
#include "location/people/CharacterAnimation.h"

namespace hearth {

// A moment of an animation at which something happens: the hammer appears, the carrier sets off.
struct AnimationMarker {
    int id = 0;  // what happens stands in the MarkerSettings of that marker
    float normalizedTime = 0;
};
BOOST_DESCRIBE_STRUCT(AnimationMarker, (), (id, normalizedTime))

// Stands beside an animator and fires the markers of one of its states, and of the ways into it and out of it. Each is
// fired once; they stand in the order of their times.
class MarkerTransitionObserver final : public StateBehaviour {
    BOOST_DESCRIBE_CLASS(MarkerTransitionObserver, (StateBehaviour), (), (),
                         (commonMarkers_, transitionTo_, toMarkers_, transitionFrom_, fromMarkers_))

public:
    void OnStateEntered(Animator& animator) override;
    void OnStateFrame(Animator& animator, float time) override { ProcessMarkers(animator, time); }
    void OnStateLeft(Animator& animator, float time) override;

private:
    enum TransitionPart { To, Common, From };
    using Markers = std::vector<AnimationMarker>;

    void ProcessMarkers(Animator& animator, float time);
    void Fire(int id);
    const MarkerSettings* FindSettings(int id);

    Markers commonMarkers_;
    std::string transitionTo_, transitionFrom_;  // the names of those ways
    Markers toMarkers_, fromMarkers_;

    std::array<int, 3> fired_{-1, -1, -1};  // by part, the last one
    Ref<IAnimationSettingsSource> settings_;
    Ref<IMarkerMovable> movable_;
};

}  // namespace hearth
