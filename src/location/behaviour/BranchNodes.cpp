/*
 * Decides which child is ticked next and when a branch is finished. A running child is remembered
 * between ticks, so it goes on without its predecessors being asked again.
 */
#include "location/behaviour/BranchNodes.h"

#include <algorithm>

#include "engine/base/Random.h"

namespace hearth {

NodeState OrderedNode::GoOn(CharacterBehaviour& character, const BehaviourContext& context) {
    // Only a tick taken while stopped rewinds; Abort and Resume with no tick between them keep the
    // place.
    if (IsStopped()) cursor_ = 0;
    for (; cursor_ < GetChildren().size(); ++cursor_) {
        const NodeState state = GetChildren()[cursor_]->Tick(character, context);
        if (state == goesOnAfter_) continue;
        if (state != NodeState::Running) cursor_ = 0;
        return state;
    }
    // An empty list ends here too: a sequence then succeeds, a selector fails.
    cursor_ = 0;
    return goesOnAfter_;
}

RandomSelectorNode::RandomSelectorNode(std::string name, List children)
    : BehaviourNode(std::move(name), std::move(children)), hadTurn_(GetChildren().size()) {}

NodeState RandomSelectorNode::GoOn(CharacterBehaviour& character, const BehaviourContext& context) {
    if (IsStopped()) running_.reset();
    while (!GetChildren().empty()) {
        const std::size_t index = running_ ? *running_ : Draw();
        const NodeState state = GetChildren()[index]->Tick(character, context);
        running_ = state == NodeState::Running ? std::optional(index) : std::nullopt;
        if (running_) return state;
        hadTurn_[index] = true;
        const bool isRoundOver = std::ranges::count(hadTurn_, false) == 0;
        if (isRoundOver) hadTurn_.assign(hadTurn_.size(), false);
        // The last child of a round returns even its failure, so one tick can't go round forever.
        if (isRoundOver || state == NodeState::Success) return state;
    }
    return NodeState::Fail;
}

// Of those that had no turn yet, the next one after any.
std::size_t RandomSelectorNode::Draw() const {
    // Ends only because GoOn clears a full round. With 1 and 2 of four used, drawing 1 gives 3.
    std::size_t index = static_cast<std::size_t>(Random::Get().Int(0, static_cast<int>(hadTurn_.size())));
    while (hadTurn_[index]) index = (index + 1) % hadTurn_.size();
    return index;
}

}  // namespace hearth
