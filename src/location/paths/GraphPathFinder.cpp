/*
 * Finds the cheapest ways from one node by taking the cheapest waiting edge next. Search fills a
 * table with the costs and the predecessor of each node reached; GetPath and BuildNodeList read
 * the way back out of it, so Search must run first. The first arrival at a node is final, which
 * holds as long as no edge has a negative cost.
 */
#include "location/paths/GraphPathFinder.h"

#include "core/collections/CollectionUtils.h"
#include "core/collections/ListUtils.h"
#include "engine/base/Text.h"

namespace hearth {

namespace {

// Costs of two billion and more stay just below what means "unreached".
std::int32_t Sum(std::int64_t a, std::int64_t b) {
    // Adding in 64 bits keeps the sum from overflowing before it is capped: 2147483640 + 10 gives
    // 2147483646.
    return static_cast<std::int32_t>(std::min<std::int64_t>(a + b, std::numeric_limits<std::int32_t>::max() - 1));
}

}  // namespace

GraphPath::GraphPath(std::int32_t distance, std::int32_t extra, std::vector<GraphNode*> nodes)
    : distanceCost(distance), extraCost(extra), totalCost(distance + extra), path(std::move(nodes)) {}

std::string GraphPath::ToString() const {
    return Format(
        "GraphPath{{distanceCost={0:D}, extraCost={1:D}, totalCost={2:D}, risk={3:F2}% path={4}, edgeCount={5:D}}}",
        distanceCost, extraCost, totalCost, Risk() * 100, ListUtils::toString(path), EdgeCount());
}

GraphPathFinder::GraphPathFinder(Graph& graph, IEdgeExtraCost* extraCost, std::int32_t maxDistance)
    : graph_(graph), provider_(extraCost), maxDistance_(maxDistance) {
    // One slot per edge as the graph stands now, so all edges must be in it before the finder is
    // made.
    if (provider_) extraCosts_.assign(graph.Edges().size(), -1);
}

void GraphPathFinder::Search(int startId) {
    reached_.assign(graph_.Nodes().size(), {});
    queue_.clear();
    GraphNode* node = &graph_.GetNode(startId);
    reached_[static_cast<std::size_t>(startId - 1)] = {.distance = 0, .total = 0};
    while (node) {
        for (GraphEdge* edge : node->Outgoing())
            if (!IsReachable(edge->to->Id())) Enqueue(*edge);
        node = nullptr;
        while (!node && !queue_.empty()) {
            const GraphEdge& edge = *queue_.front().edge;
            queue_.erase(queue_.begin());
            const Reached& from = At(edge.from->Id());
            // Several edges to one node may wait; once the cheapest has reached it, the others are
            // dropped here. The limit looks at the distance without extras: with 10, a node at 9
            // still leads on by an edge of 5 to one at 14, but nothing goes on from there.
            if (IsReachable(edge.to->Id()) || (maxDistance_ > 0 && from.distance >= maxDistance_)) continue;
            node = edge.to;
            const std::int32_t extra = ExtraCost(edge);
            reached_[static_cast<std::size_t>(node->Id() - 1)] = {
                .distance = Sum(from.distance, edge.cost),
                .extra = Sum(from.extra, extra),
                .total = Sum(from.total, std::int64_t{edge.cost} + extra),
                .previous = edge.from->Id()};
        }
    }
}

std::optional<GraphPath> GraphPathFinder::GetPath(int id) const {
    if (!IsReachable(id)) return std::nullopt;
    return GraphPath(At(id).distance, At(id).extra, BuildNodeList(id));
}

std::vector<GraphNode*> GraphPathFinder::BuildNodeList(int id) const {
    std::vector<GraphNode*> nodes;
    // The start has 0 as its predecessor, which ends the loop. So has an unreached node, whose
    // list is just itself.
    for (; id != 0; id = At(id).previous) nodes.push_back(&graph_.GetNode(id));
    std::ranges::reverse(nodes);
    return nodes;
}

const GraphPathFinder::Reached& GraphPathFinder::At(int id) const {
    return hearth::At(reached_, id - 1);
}

// Among edges of equal priority the new one comes before the one that the search for its place meets first.
void GraphPathFinder::Enqueue(GraphEdge& edge) {
    const std::int64_t priority = std::int64_t{At(edge.from->Id()).total} + edge.cost + ExtraCost(edge);
    const int found = CollectionUtils::binarySearchBy(queue_, priority, [](const Waiting& waiting, std::int64_t key) {
        return (waiting.priority > key) - (waiting.priority < key);
    });
    // A negative result is the complement of the place to insert at: -3 means index 2.
    queue_.insert(queue_.begin() + (found < 0 ? ~found : found), {&edge, priority});
}

std::int32_t GraphPathFinder::ExtraCost(const GraphEdge& edge) {
    if (!provider_) return 0;
    std::int32_t& cost = hearth::At(extraCosts_, edge.id - 1);
    if (cost < 0) cost = provider_->ExtraCost(*edge.from, *edge.to);
    if (cost < 0) throw ArgumentError("Negative extra cost for edge " + edge.ToString());
    return cost;
}

}  // namespace hearth
