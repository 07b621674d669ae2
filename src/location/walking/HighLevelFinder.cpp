/*
 * Makes a graph of the links' ends and searches it for a route between two surfaces. The
 * constructor gives each usable link two nodes and joins the nodes that lie on one surface by
 * walks. TryFindPlan adds start and goal to a copy, so the kept graph stays the same from query to
 * query. The search yields nodes, and ExtractPlan reads the steps between them.
 */
#include "location/walking/HighLevelFinder.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "location/paths/GraphPathFinder.h"

namespace hearth {

namespace {

HighLevelFinder::Plan ExtractPlan(HighLevelGraph& graph, const GraphPath& path) {
    HighLevelFinder::Plan plan;
    for (std::size_t i = 1; i < path.path.size(); ++i) {
        const HighLevelStep& step = graph.GetEdgeStep(*path.path[i - 1]->OutgoingEdgeTo(*path.path[i]));
        const auto* walk = std::get_if<InteriorSurfaceEdge>(&step);
        const auto* last = plan.empty() ? nullptr : std::get_if<InteriorSurfaceEdge>(&plan.back());
        // Walks in a row over one surface become a single step: Hall, Hall, link, Kitchen gives
        // Hall, link, Kitchen. UnrollPlan needs this, as it expects a link before it meets another
        // surface's walk.
        if (!walk || !last || walk->surface != last->surface) plan.push_back(step);
    }
    return plan;
}

}  // namespace

HighLevelFinder::HighLevelFinder(const Surfaces& validSurfaces, const std::vector<NavGridLink>& links,
                                 IHighLevelCostProvider& costs)
    : graph_(costs), knownSurfaces_(validSurfaces) {
    for (const NavGridLink& link : links) {
        if (!link.startSurface || !link.endSurface) continue;
        const bool isBothWays = link.bidirectional;
        GraphNode& start =
            graph_.AddVertex({link.IsoStartPosWorld(), link.startSurface, isBothWays ? "<->" : "->", link.endSurface});
        GraphNode& end =
            graph_.AddVertex({link.IsoEndPosWorld(), link.endSurface, isBothWays ? "<->" : "<-", link.startSurface});
        std::optional<HighLevelStep> reverse;
        // The way back carries the link turned round, so that its start surface is the one being
        // left, which UnrollPlan checks.
        if (link.bidirectional) reverse = LinkEdge{link.Reversed()};
        // A dynamic link that cannot be gone now is skipped before its nodes are listed under
        // their surfaces, so no walk will lead to them.
        if (!graph_.AddEdge(start, end, LinkEdge{link}, reverse, link.dynamic)) continue;
        surfaceVertices_[link.startSurface->Id()].push_back(start.Id());
        surfaceVertices_[link.endSurface->Id()].push_back(end.Id());
    }
    for (const Ref<NavGridSurface>& surface : validSurfaces) {
        const std::vector<int>* vertices = TryGetSurfaceVertices(*surface);
        if (!vertices) {
            LogWarning(Format("Orphaned surface {0}: has no links joining it with other surfaces", surface->Name()));
            continue;
        }
        const InteriorSurfaceEdge walk{surface};
        // Each pair is taken once, as the reverse step covers the way back: three nodes give three
        // pairs and six edges. A pair without a way is kept too, at UnreachableCost.
        for (std::size_t i = 1; i < vertices->size(); ++i)
            for (std::size_t j = 0; j < i; ++j)
                graph_.AddEdge(graph_.GetGraph().GetNode((*vertices)[i]), graph_.GetGraph().GetNode((*vertices)[j]),
                               walk, walk, false);
    }
}

bool HighLevelFinder::HasSurfacesChanged(const Surfaces& validSurfaces) const {
    return std::ranges::any_of(validSurfaces, [this](const Ref<NavGridSurface>& surface) {
        return std::ranges::find(knownSurfaces_, surface) == knownSurfaces_.end();
    });
}

const std::vector<int>* HighLevelFinder::TryGetSurfaceVertices(const NavGridSurface& surface) const {
    const auto found = surfaceVertices_.find(surface.Id());
    return found == surfaceVertices_.end() ? nullptr : &found->second;
}

std::optional<HighLevelFinder::Plan> HighLevelFinder::TryFindPlan(Vector3 from, NavGridSurface& fromSurface, Vector3 to,
                                                                  NavGridSurface& toSurface) const {
    if (&fromSurface == &toSurface) return Plan{InteriorSurfaceEdge{&fromSurface}};
    const std::vector<int>* starts = TryGetSurfaceVertices(fromSurface);
    const std::vector<int>* ends = TryGetSurfaceVertices(toSurface);
    // A surface without links can be neither left nor entered, so there is nothing to search.
    if (!starts || !ends) return std::nullopt;
    HighLevelGraph query = graph_.CloneForQuery();
    Graph& graph = query.GetGraph();
    // The start gets only edges that lead away from it and the goal only edges that lead to it.
    // Both kinds are dynamic, so a link's end that cannot be reached from here gets no edge.
    GraphNode& start = query.AddVertex({from, &fromSurface, "StartTerminal", {}});
    for (const int id : *starts)
        query.AddEdge(start, graph.GetNode(id), InteriorSurfaceEdge{&fromSurface}, std::nullopt, true);
    GraphNode& goal = query.AddVertex({to, &toSurface, "GoalTerminal", {}});
    for (const int id : *ends)
        query.AddEdge(graph.GetNode(id), goal, InteriorSurfaceEdge{&toSurface}, std::nullopt, true);
    GraphPathFinder search(graph, nullptr, HighLevelGraph::UnreachableCost);
    search.Search(start.Id());
    const std::optional<GraphPath> path = search.GetPath(goal.Id());
    if (!path) return std::nullopt;
    return ExtractPlan(query, *path);
}

std::string HighLevelFinder::GetStats() const {
    // The first number counts the surfaces with at least one link's end, not all that are known.
    return Format("HighLevelFinder stats:\n------\n - {0} interconnected surfaces\n{1}", surfaceVertices_.size(),
                  graph_.GetStats());
}

}  // namespace hearth
