#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class Animator;

// Glitters over an award that only the pass gives, as it suits the season.
class WinterEffect : public Component {
    BOOST_DESCRIBE_CLASS(WinterEffect, (Component), (effectAnimator), (), ())

public:
    Ref<Animator> effectAnimator;

protected:
    void OnEnabled() override;
};

}  // namespace hearth
