#pragma once

#include <functional>
#include <optional>

#include "engine/base/Range.h"
#include "engine/frame/Routine.h"
#include "location/behaviour/BehaviourNode.h"

namespace hearth {

// Fails unless the condition holds.
class ConditionNode final : public BehaviourNode {
public:
    ConditionNode(std::string name, std::function<bool()> condition)
        : BehaviourNode(std::move(name)), condition_(std::move(condition)) {}

protected:
    NodeState GoOn(CharacterBehaviour&, const BehaviourContext&) override {
        return condition_() ? NodeState::Success : NodeState::Fail;
    }

private:
    std::function<bool()> condition_;
};

// Something that is done at once.
class ActionNode final : public BehaviourNode {
public:
    ActionNode(std::string name, std::function<void()> action)
        : BehaviourNode(std::move(name)), action_(std::move(action)) {}

protected:
    NodeState GoOn(CharacterBehaviour&, const BehaviourContext&) override {
        action_();
        return NodeState::Success;
    }

private:
    std::function<void()> action_;
};

// Something that lasts, written as a routine: every wait in it ends with the next tick, and at its end the node has
// succeeded.
class RoutineNode : public BehaviourNode {
public:
    using BehaviourNode::BehaviourNode;

protected:
    NodeState GoOn(CharacterBehaviour& character, const BehaviourContext& context) final;

    // When it can't begin, the node fails.
    virtual bool Begin(CharacterBehaviour&) { return true; }
    virtual Routine Last(CharacterBehaviour& character, const BehaviourContext& context) = 0;

private:
    std::optional<SteppedRoutine> routine_;
};

// A reaction, by the value of the animator's `State`.
class CharacterActionNode final : public RoutineNode {
public:
    CharacterActionNode(std::string name, int state) : RoutineNode(std::move(name)), state_(state) {}

protected:
    Routine Last(CharacterBehaviour& character, const BehaviourContext& context) override;

private:
    int state_;
};

// A walk to some free point of the rooms that are open.
class MoveToRandomPointNode final : public RoutineNode {
public:
    using RoutineNode::RoutineNode;

protected:
    bool Begin(CharacterBehaviour& character) override;
    Routine Last(CharacterBehaviour& character, const BehaviourContext& context) override;
};

class WaitUntilNode final : public RoutineNode {
public:
    WaitUntilNode(std::string name, std::function<bool()> condition)
        : RoutineNode(std::move(name)), condition_(std::move(condition)) {}

protected:
    Routine Last(CharacterBehaviour& character, const BehaviourContext& context) override;

private:
    std::function<bool()> condition_;
};

// Its name says for how long this time.
class RandomWaitNode final : public RoutineNode {
public:
    RandomWaitNode(std::string name, Range seconds)
        : RoutineNode(std::move(name)), baseName_(Name), seconds_(seconds) {}

protected:
    Routine Last(CharacterBehaviour& character, const BehaviourContext& context) override;

private:
    std::string baseName_;
    Range seconds_;
};

}  // namespace hearth
