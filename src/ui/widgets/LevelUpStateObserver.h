#pragma once

#include "engine/animation/Animator.h"

namespace hearth {

// Takes a parameter of the animator back as soon as its state is entered, so that it can be set again.
class LevelUpStateObserver : public StateBehaviour {
    BOOST_DESCRIBE_CLASS(LevelUpStateObserver, (StateBehaviour), (ValueKey), (), ())

public:
    std::string ValueKey;

    void OnStateEntered(Animator& animator) override { animator.SetFlag(ValueKey, false); }
};

}  // namespace hearth
