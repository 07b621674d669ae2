/*
 * Passes a stop or a release down a whole subtree; Resume leaves State at Fail until the next
 * tick.
 */
#include "location/behaviour/BehaviourNode.h"

namespace hearth {

void BehaviourNode::Abort() {
    isStopped_ = true;
    State = NodeState::Fail;
    for (const Ptr& child : children_) child->Abort();
}

void BehaviourNode::Resume() {
    isStopped_ = false;
    for (const Ptr& child : children_) child->Resume();
}

}  // namespace hearth
