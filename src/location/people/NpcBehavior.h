#pragma once

#include "location/people/CharacterBehaviour.h"

namespace hearth {

// Everybody of the home but the one whom the player leads.
class NpcBehavior final : public CharacterBehaviour {
    BOOST_DESCRIBE_CLASS(NpcBehavior, (CharacterBehaviour), (), (), ())

public:
    void SuspendAndHide() override;
    void ResumeAndShow() override;

protected:
    BehaviourNode::Ptr BuildTree() override;
};

}  // namespace hearth
