#pragma once

#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "location/paths/Graph.h"
#include "location/walking/NavGridLink.h"

namespace hearth {

// Tells what a step of a route costs; none when it cannot be gone.
class IHighLevelCostProvider {
public:
    virtual ~IHighLevelCostProvider() = default;
    virtual std::optional<float> TryGetSurfaceCost(NavGridSurface& surface, Vector3 from, Vector3 to) = 0;
    virtual std::optional<float> TryGetLinkCost(const NavGridLink& link) = 0;
};

// A place that routes lead through: an end of a link, or where one starts or arrives.
struct HighLevelVertex {
    Vector3 position;
    Ref<NavGridSurface> surface;
    std::string_view kind;       // "StartTerminal", "GoalTerminal", or how a link's end is joined with the other: "<->"
    Ref<NavGridSurface> joined;  // where that lies

    std::string ToString() const;
};

// The two kinds of steps between them.
struct InteriorSurfaceEdge {
    Ref<NavGridSurface> surface;

    bool IsDynamic() const { return true; }
};
struct LinkEdge {
    NavGridLink link;

    bool IsDynamic() const { return link.dynamic; }
};
using HighLevelStep = std::variant<InteriorSurfaceEdge, LinkEdge>;

// The links' ends and what it costs to get from one to another, over a link or across a surface.
class HighLevelGraph {
public:
    // The cost of what cannot be gone. No search looks beyond it.
    static constexpr std::int32_t UnreachableCost = (1 << 30) - 1;

    explicit HighLevelGraph(IHighLevelCostProvider& costs) : costs_(&costs) {}

    GraphNode& AddVertex(const HighLevelVertex& vertex);
    // With a reverse step the way back costs the same. A dynamic step that cannot be gone is left out: then the answer
    // is false.
    bool AddEdge(GraphNode& from, GraphNode& to, const HighLevelStep& step, const std::optional<HighLevelStep>& reverse,
                 bool dynamic);
    // A copy in which dynamic steps cost what they cost now, for one route with its own start and end.
    HighLevelGraph CloneForQuery() const;

    Graph& GetGraph() { return graph_; }
    const HighLevelVertex& GetVertex(const GraphNode& node) const;
    const HighLevelStep& GetEdgeStep(const GraphEdge& edge) const;
    // For whoever looks for a fault.
    std::string DescribeVertex(const GraphNode& node) const;
    std::string DescribeEdge(const GraphEdge& edge) const;

    std::string GetStats() const;

private:
    std::optional<float> CostOf(const HighLevelStep& step, const GraphNode& from, const GraphNode& to) const;
    void AddEdge(GraphNode& from, GraphNode& to, std::int32_t cost, const HighLevelStep& step);

    IHighLevelCostProvider* costs_;
    Graph graph_;
    std::vector<HighLevelVertex> vertices_;  // of the nodes, in their order
    std::vector<HighLevelStep> steps_;       // of the edges
};

}  // namespace hearth
