#pragma once

#include <functional>
#include <optional>

#include "location/behaviour/BehaviourNode.h"

namespace hearth {

// Its children one after another, as long as they end as they should. In the next tick it goes on with the one that is
// running.
class OrderedNode : public BehaviourNode {
protected:
    OrderedNode(std::string name, List children, NodeState goesOnAfter)
        : BehaviourNode(std::move(name), std::move(children)), goesOnAfter_(goesOnAfter) {}
    NodeState GoOn(CharacterBehaviour& character, const BehaviourContext& context) override;

private:
    NodeState goesOnAfter_;
    std::size_t cursor_ = 0;
};

// All of them, until one fails.
class SequenceNode final : public OrderedNode {
public:
    SequenceNode(std::string name, List children)
        : OrderedNode(std::move(name), std::move(children), NodeState::Success) {}
};

// The first one that doesn't fail.
class SelectorNode final : public OrderedNode {
public:
    SelectorNode(std::string name, List children)
        : OrderedNode(std::move(name), std::move(children), NodeState::Fail) {}
};

// One of them, by chance, and each has its turn before any comes again. In place of one that fails it takes the next
// one that is left; when none is, it fails too.
class RandomSelectorNode final : public BehaviourNode {
public:
    RandomSelectorNode(std::string name, List children);

protected:
    NodeState GoOn(CharacterBehaviour& character, const BehaviourContext& context) override;

private:
    std::size_t Draw() const;

    std::optional<std::size_t> running_;
    std::vector<bool> hadTurn_;
};

// Its child, with another result.
class ConverterNode final : public BehaviourNode {
public:
    using Convert = std::function<NodeState(NodeState)>;

    ConverterNode(std::string name, Convert convert, Ptr child)
        : BehaviourNode(std::move(name), {std::move(child)}), convert_(std::move(convert)) {}

protected:
    NodeState GoOn(CharacterBehaviour& character, const BehaviourContext& context) override {
        return convert_(GetChildren().front()->Tick(character, context));
    }

private:
    Convert convert_;
};

}  // namespace hearth
