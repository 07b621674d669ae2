#pragma once

#include <string>

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class Animator;

// Accompanies one state of the animator on its object, or all of them when it names none. `time` is the share of the
// state's length that has passed; in a loop it grows past 1.
class StateBehaviour : public Component {
    BOOST_DESCRIBE_CLASS(StateBehaviour, (Component), (), (), (ofState_))

public:
    const std::string& OfState() const { return ofState_; }

    virtual void OnStateEntered(Animator& animator) {}
    // Every frame, also while the animator goes over to the next state.
    virtual void OnStateFrame(Animator& animator, float time) {}
    // When the next state is reached.
    virtual void OnStateLeft(Animator& animator, float time) {}

private:
    std::string ofState_;
};

}  // namespace hearth
