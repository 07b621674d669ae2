#include <algorithm>

#include "location/behaviour/BranchNodes.h"
#include "location/behaviour/LeafNodes.h"
#include "location/people/NpcBehavior.h"
#include "location/people/PlayerBehaviour.h"

// What people do all day when nobody wants anything of them.
namespace hearth {

namespace {

using Node = BehaviourNode::Ptr;

template <class... Children>
Node InTurn(const char* name, Children... children) {
    return std::make_shared<SequenceNode>(name, BehaviourNode::List{children...});
}
Node If(const char* name, std::function<bool()> condition) {
    return std::make_shared<ConditionNode>(name, std::move(condition));
}
Node Do(const CharacterAnimation& animation) {
    return std::make_shared<CharacterActionNode>(animation.animationName, animation.stateValue);
}
Node StandAround(Range seconds) {
    return std::make_shared<RandomWaitNode>("Wait (leaf)", seconds);
}

NodeState FailIsSuccess(NodeState state) {
    return state == NodeState::Fail ? NodeState::Success : state;
}

}  // namespace

Node NpcBehavior::BuildTree() {
    return Root(ToWander(), ToIdle());
}

// Katy also looks at the player now and then.
Node PlayerBehaviour::BuildTree() {
    const std::vector<CharacterAnimation> all = animation_->GetAvailableAnimations();
    const auto look = std::ranges::find(all, AnimationKey::Camera, &CharacterAnimation::specialKey);
    if (look == all.end()) return Root(ToIdle(), ToWander());
    const Node rotate = std::make_shared<WaitUntilNode>("Rotate to the camera", [this] { return TurnToCamera(); });
    return Root(ToIdle({InTurn("Camera (sequence)", rotate, Do(*look))}), ToWander());
}

Node CharacterBehaviour::Root(Node first, Node second) const {
    const Node isActive = If("Condition base (leaf)", [this] { return context_.IsActive; });
    return std::make_shared<SelectorNode>(
        "Root (selector)", BehaviourNode::List{InTurn("Base branch (sequence)", isActive, first, second)});
}

// To some free point of the home. Whoever may not walk, or finds none, goes on with the next thing at once.
Node CharacterBehaviour::ToWander() const {
    return std::make_shared<ConverterNode>(
        "To wander (converter)", FailIsSuccess,
        InTurn("To wander (sequence)", If("Condition movement ban", [this] { return IsWalkingAllowed(); }),
               std::make_shared<MoveToRandomPointNode>("To wander - Move (leaf)"), StandAround(delayAfterEndAction_)));
}

// One of all that they can do.
Node CharacterBehaviour::ToIdle(BehaviourNode::List actions) const {
    for (const CharacterAnimation& animation : animation_->GetAvailableAnimations())
        if (animation.specialKey == AnimationKey::Default) actions.push_back(Do(animation));
    return InTurn("To idle (sequence)",
                  std::make_shared<RandomSelectorNode>("Random action - (selector)", std::move(actions)),
                  StandAround(delayAfterEndAction_));
}

}  // namespace hearth
