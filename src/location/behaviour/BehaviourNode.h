#pragma once

#include <memory>
#include <string>
#include <vector>

namespace hearth {

class CharacterBehaviour;

enum class NodeState { Success, Fail, Running };

// What all nodes of one tree may know. It outlives the tree.
struct BehaviourContext {
    double Time = 0;        // of the tick
    bool IsActive = false;  // the character has a place in the home
};

// One thing that somebody does by themselves, or a rule by which several follow each other. Together they are a tree:
// it is ticked each frame, from the root down to whatever is being done. Names are for whoever looks at a tree.
class BehaviourNode {
public:
    using Ptr = std::shared_ptr<BehaviourNode>;
    using List = std::vector<Ptr>;

    explicit BehaviourNode(std::string name, List children = {})
        : Name(std::move(name)), children_(std::move(children)) {}
    virtual ~BehaviourNode() = default;

    std::string Name;
    NodeState State = NodeState::Success;  // what the last tick came to

    const List& GetChildren() const { return children_; }
    NodeState Tick(CharacterBehaviour& character, const BehaviourContext& context) {
        return State = GoOn(character, context);
    }
    // Somebody else needs the character. Whoever resumes goes on with what was being done, which mostly ends there.
    void Abort();
    void Resume();

protected:
    virtual NodeState GoOn(CharacterBehaviour& character, const BehaviourContext& context) = 0;
    bool IsStopped() const { return isStopped_; }

private:
    List children_;
    bool isStopped_ = false;
};

}  // namespace hearth
