#pragma once

#include "engine/animation/Animator.h"

namespace hearth {

// Glitters over an award that only the pass gives, as it suits the season.
class WinterEffect : public Component {
    BOOST_DESCRIBE_CLASS(WinterEffect, (Component), (effectAnimator), (), ())

public:
    Ref<Animator> effectAnimator;

protected:
    void OnEnabled() override {
        if (effectAnimator) effectAnimator->Play("loop");
    }
};

}  // namespace hearth
