#pragma once

#include "location/people/FadeController.h"

namespace hearth {

// Stands on what an animation switches on and off, and lets something else fade in and out with it: the dust of a
// hammer goes on for a moment after the hammer is put away.
class FadeControllerFromAnimation final : public Component {
    BOOST_DESCRIBE_CLASS(FadeControllerFromAnimation, (Component), (), (), (fadeController_, fadeOutTime_, fadeInTime_))

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    Ref<FadeController> fadeController_;
    float fadeOutTime_ = 0.2f, fadeInTime_ = 0.2f;
};

}  // namespace hearth
