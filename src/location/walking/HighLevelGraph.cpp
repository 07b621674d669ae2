/*
 * Keeps a graph together with what its nodes and edges stand for. The graph's numbers, less one,
 * are the places in vertices_ and steps_, so a node or edge has to be added through this class,
 * along with its entry. Costs come from the provider: once when an edge is added, and for dynamic
 * steps again when CloneForQuery makes the copy that a single route is searched in.
 */
#include "location/walking/HighLevelGraph.h"

#include "engine/base/Text.h"

namespace hearth {

namespace {

// Numbers begin with 1; what belongs to no graph yet has 0. None for one from another graph.
template <class Known>
const Known* Find(const std::vector<Known>& all, int number) {
    // In a list of three, number 1 gives the first entry and 3 the last, while 0 and 4 give null.
    return number > 0 && number <= std::ssize(all) ? &all[static_cast<std::size_t>(number - 1)] : nullptr;
}

std::string ToText(const HighLevelStep& step) {
    if (const auto* walk = std::get_if<InteriorSurfaceEdge>(&step))
        return Format("InteriorSurface({0})", walk->surface->Name());
    const NavGridLink& link = std::get<LinkEdge>(step).link;
    return Format("Link({0}->{1})", link.startSurface->Name(), link.endSurface->Name());
}

}  // namespace

std::string HighLevelVertex::ToString() const {
    // Only a link's end has a joined surface; a start or goal is described by its position
    // instead.
    if (joined) return Format("LinkVertex(@{0} {1} {2})", surface->Name(), kind, joined->Name());
    return Format("{0}(({1}, {2}, {3}) @ {4})", kind, position.x, position.y, position.z, surface->Name());
}

GraphNode& HighLevelGraph::AddVertex(const HighLevelVertex& vertex) {
    vertices_.push_back(vertex);
    return graph_.AddNode();
}

bool HighLevelGraph::AddEdge(GraphNode& from, GraphNode& to, const HighLevelStep& step,
                             const std::optional<HighLevelStep>& reverse, bool dynamic) {
    const std::optional<float> found = CostOf(step, from, to);
    // Neither direction is added then. A step that isn't dynamic goes in at UnreachableCost, and
    // the answer is still true.
    if (!found && dynamic) return false;
    // The fraction is cut off and the result is at least 1: 7.9 becomes 7, and 0.4 becomes 1.
    const std::int32_t cost = found ? std::max(static_cast<std::int32_t>(*found), 1) : UnreachableCost;
    AddEdge(from, to, cost, step);
    if (reverse) AddEdge(to, from, cost, *reverse);
    return true;
}

void HighLevelGraph::AddEdge(GraphNode& from, GraphNode& to, std::int32_t cost, const HighLevelStep& step) {
    graph_.AddEdge(from, to, cost);
    // Each direction is an edge of its own with its own step, so both lists grow by one at a time.
    steps_.push_back(step);
}

HighLevelGraph HighLevelGraph::CloneForQuery() const {
    HighLevelGraph copy(*costs_);
    // All vertices are copied in their order, so nodes keep their numbers. HighLevelFinder looks
    // up link ends in the copy by the numbers it noted for the original.
    for (const HighLevelVertex& vertex : vertices_) copy.AddVertex(vertex);
    for (const GraphEdge& edge : graph_.Edges()) {
        const HighLevelStep& step = GetEdgeStep(edge);
        std::int32_t cost = edge.cost;
        if (std::visit([](const auto& kind) { return kind.IsDynamic(); }, step)) {
            // What had no way when this graph was made isn't asked about again. Later edges get
            // smaller numbers in the copy, and its steps_ shifts along with them.
            if (cost == UnreachableCost) continue;
            const std::optional<float> now = CostOf(step, *edge.from, *edge.to);
            // A step that was open before and is closed now stays in the copy, but at
            // UnreachableCost.
            cost = now ? static_cast<std::int32_t>(*now) : UnreachableCost;
        }
        copy.AddEdge(copy.graph_.GetNode(edge.from->Id()), copy.graph_.GetNode(edge.to->Id()), cost, step);
    }
    return copy;
}

const HighLevelVertex& HighLevelGraph::GetVertex(const GraphNode& node) const {
    if (const HighLevelVertex* const vertex = Find(vertices_, node.Id())) return *vertex;
    throw ArgumentError("HighLevelFinder internal error: no metadata for vertex " + DescribeVertex(node));
}

const HighLevelStep& HighLevelGraph::GetEdgeStep(const GraphEdge& edge) const {
    if (const HighLevelStep* const step = Find(steps_, edge.id)) return *step;
    throw ArgumentError("HighLevelFinder internal error: no metadata for edge " + DescribeEdge(edge));
}

std::string HighLevelGraph::DescribeVertex(const GraphNode& node) const {
    // Find is used rather than GetVertex, which calls this to word its own error and would
    // otherwise throw again from here.
    const HighLevelVertex* const vertex = Find(vertices_, node.Id());
    return vertex ? Format("Vertex({0}: {1})", node.ToString(), vertex->ToString()) : node.ToString();
}

std::string HighLevelGraph::DescribeEdge(const GraphEdge& edge) const {
    const HighLevelStep* const step = Find(steps_, edge.id);
    return Format("Edge({0}, {1}->{2}{3})", edge.ToString(), DescribeVertex(*edge.from), DescribeVertex(*edge.to),
                  step ? ": " + ToText(*step) : "");
}

std::optional<float> HighLevelGraph::CostOf(const HighLevelStep& step, const GraphNode& from,
                                            const GraphNode& to) const {
    // A link knows its own ends, so the nodes matter only for a walk, whose ends are the positions
    // of its two vertices.
    if (const auto* crossing = std::get_if<LinkEdge>(&step)) return costs_->TryGetLinkCost(crossing->link);
    return costs_->TryGetSurfaceCost(*std::get<InteriorSurfaceEdge>(step).surface, GetVertex(from).position,
                                     GetVertex(to).position);
}

std::string HighLevelGraph::GetStats() const {
    std::vector<std::pair<std::string_view, int>> kinds;  // in the order in which they came
    // Edges are counted by direction, so a link that goes both ways counts as two.
    for (const HighLevelStep& step : steps_) {
        const std::string_view name = std::holds_alternative<LinkEdge>(step) ? "LinkEdge" : "InteriorSurfaceEdge";
        const auto kind = std::ranges::find(kinds, name, &std::pair<std::string_view, int>::first);
        if (kind == kinds.end())
            kinds.emplace_back(name, 1);
        else
            ++kind->second;
    }
    std::string lines;
    for (const auto& [name, count] : kinds)
        lines += Format("{0}   > {1} of {2}", lines.empty() ? "" : "\n", count, name);
    return Format(" - {0} graph vertices\n - {1} total edges:\n{2}", vertices_.size(), steps_.size(), lines);
}

}  // namespace hearth
