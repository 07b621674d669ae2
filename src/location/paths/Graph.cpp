/*
 * Builds a directed graph whose nodes and edges are numbered from 1 in the order they are added.
 * The graph owns both in deques, where adding at the end moves nothing, so edges can point to
 * nodes and nodes to edges. Nodes compare by number alone, whichever graph they belong to.
 */
#include "location/paths/Graph.h"

#include "engine/base/Error.h"
#include "engine/base/Text.h"

namespace hearth {

GraphNode& GraphEdge::Other(const GraphNode& node) const {
    return node == *from ? *to : *from;
}

std::string GraphEdge::ToString() const {
    return Format("{{{0} {1} {2}}}", from->ToString(), to->ToString(), cost);
}

GraphEdge* GraphNode::IncomingEdgeFrom(const GraphNode& node) const {
    const auto found = std::ranges::find(incoming_, node, [](GraphEdge* edge) -> GraphNode& { return *edge->from; });
    return found == incoming_.end() ? nullptr : *found;
}

GraphEdge* GraphNode::OutgoingEdgeTo(const GraphNode& node) const {
    const auto found = std::ranges::find(outgoing_, node, [](GraphEdge* edge) -> GraphNode& { return *edge->to; });
    return found == outgoing_.end() ? nullptr : *found;
}

void GraphNode::AddEdge(GraphEdge& edge) {
    if (*edge.from == *this)
        outgoing_.push_back(&edge);
    else if (*edge.to == *this)
        incoming_.push_back(&edge);
    else
        throw ArgumentError(Format("Edge {0} doesn't contains {1}", edge.ToString(), ToString()));
}

std::string GraphNode::ToString() const {
    return Format("[#{0}]", id_);
}

GraphNode& Graph::AddNode() {
    return nodes_.emplace_back(static_cast<std::int16_t>(nodes_.size() + 1));
}

GraphNode& Graph::GetNode(int id) {
    return At(nodes_, id - 1);
}

GraphEdge& Graph::AddEdge(GraphNode& from, GraphNode& to, std::int32_t cost) {
    GraphEdge& edge = edges_.emplace_back(&from, &to, cost, static_cast<int>(edges_.size() + 1));
    from.AddEdge(edge);
    // A loop is already filed by the first call; a second one would list it twice among the
    // outgoing edges.
    if (from != to) to.AddEdge(edge);
    return edge;
}

Graph Graph::Copy(const EdgeCost& cost, const EdgeFilter& filter) const {
    Graph copy;
    // All nodes come first, since an edge may lead to any of them. Added in order, they get the
    // same numbers.
    for (std::size_t i = 0; i < nodes_.size(); ++i) copy.AddNode();
    for (const GraphEdge& edge : edges_) {
        GraphEdge twin{&copy.GetNode(edge.from->Id()), &copy.GetNode(edge.to->Id()), edge.cost};
        // The filter runs after this and so judges the new cost. The twin has id 0 here; AddEdge
        // gives the number, so with edge 2 of 3 refused, edge 3 becomes 2.
        if (cost) twin.cost = cost(twin);
        if (!filter || filter(twin)) copy.AddEdge(*twin.from, *twin.to, twin.cost);
    }
    return copy;
}

}  // namespace hearth
