#pragma once

#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <vector>

#include "location/paths/Graph.h"

namespace hearth {

struct GraphPath {
    std::int32_t distanceCost = 0;
    std::int32_t extraCost = 0;
    std::int32_t totalCost = 0;
    std::vector<GraphNode*> path;  // from the start to the end

    GraphPath(std::int32_t distance, std::int32_t extra, std::vector<GraphNode*> nodes);
    GraphPath(std::int32_t cost, std::vector<GraphNode*> nodes) : GraphPath(cost, 0, std::move(nodes)) {}

    // How much of the distance comes on top of it; no number for a path of no length.
    double Risk() const { return static_cast<double>(extraCost) / distanceCost; }
    GraphNode& Start() const { return *path.front(); }
    GraphNode& End() const { return *path.back(); }
    int EdgeCount() const { return static_cast<int>(path.size()) - 1; }
    std::string ToString() const;
};

// What an edge costs besides its length. It must always say the same of the same edge, and nothing negative.
class IEdgeExtraCost {
public:
    virtual ~IEdgeExtraCost() = default;
    virtual std::int32_t ExtraCost(const GraphNode& from, const GraphNode& to) = 0;
};

// The cheapest ways from one node to all others. Both the graph and what gives the extra costs must outlive it.
class GraphPathFinder {
public:
    // Beyond a node that is `maxDistance` away or farther nobody looks; 0 or less: everywhere.
    explicit GraphPathFinder(Graph& graph, IEdgeExtraCost* extraCost = nullptr, std::int32_t maxDistance = -1);

    // What follows tells of the last search.
    void Search(int startId);
    bool IsReachable(int id) const { return At(id).total != unreached; }
    std::optional<GraphPath> GetPath(int id) const;
    std::vector<GraphNode*> BuildNodeList(int id) const;

private:
    static constexpr std::int32_t unreached = std::numeric_limits<std::int32_t>::max();

    struct Reached {
        std::int32_t distance = unreached, extra = 0, total = unreached;
        std::int16_t previous = 0;
    };
    struct Waiting {
        GraphEdge* edge;
        std::int64_t priority;
    };

    const Reached& At(int id) const;
    void Enqueue(GraphEdge& edge);
    std::int32_t ExtraCost(const GraphEdge& edge);

    Graph& graph_;
    IEdgeExtraCost* provider_;
    std::int32_t maxDistance_;
    std::vector<std::int32_t> extraCosts_;  // of each edge; -1 until it was asked for
    std::vector<Reached> reached_;
    std::vector<Waiting> queue_;
};

}  // namespace hearth
