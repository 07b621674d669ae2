/*
 * Runs lasting actions as routines, one step with each tick. The routine is created in the first
 * tick and dropped at its end, so the node can be used again.
 */
#include "location/behaviour/LeafNodes.h"

#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "location/people/CharacterBehaviour.h"

namespace hearth {

NodeState RoutineNode::GoOn(CharacterBehaviour& character, const BehaviourContext& context) {
    if (!routine_) {
        // No routine is kept on failure, so the next tick tries again.
        if (!Begin(character)) return NodeState::Fail;
        routine_.emplace(Last(character, context));
    }
    // A stopped node drops its routine without another step, yet reports success.
    if (!IsStopped() && routine_->Step()) return NodeState::Running;
    routine_.reset();
    return NodeState::Success;
}

Routine CharacterActionNode::Last(CharacterBehaviour& character, const BehaviourContext&) {
    character.SetStateAnimator(state_);
    while (character.GetStateAnimator() == state_ || character.IsWaitSetupSettings()) co_await NextFrame();
}

bool MoveToRandomPointNode::Begin(CharacterBehaviour& character) {
    return character.Move();
}

Routine MoveToRandomPointNode::Last(CharacterBehaviour& character, const BehaviourContext&) {
    // Taken once: a new target ends this wait.
    const std::optional<Vector3> target = character.Navigation().TargetPoint();
    while (character.IsWalkingTo(target)) co_await NextFrame();
}

Routine WaitUntilNode::Last(CharacterBehaviour&, const BehaviourContext&) {
    while (!condition_()) co_await NextFrame();
}

Routine RandomWaitNode::Last(CharacterBehaviour&, const BehaviourContext& context) {
    const float seconds = seconds_.At(Random::Get().Value());
    Name = baseName_ + " " + ToText(seconds);
    // The context is a reference, so its Time moves on: 2.5 seconds begun at 10 end with the first
    // tick at 12.5 or later.
    const double start = context.Time;
    while (seconds > context.Time - start) co_await NextFrame();
}

}  // namespace hearth
