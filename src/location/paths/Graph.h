#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <string>
#include <vector>

namespace hearth {

class GraphNode;

// Leads one way only.
struct GraphEdge {
    GraphNode* from;
    GraphNode* to;
    std::int32_t cost;
    int id = 0;  // from 1 on, given by its graph

    GraphNode& Other(const GraphNode& node) const;
    bool operator==(const GraphEdge& other) const { return id == other.id; }
    std::string ToString() const;  // "{[#1] [#2] 5}"
};

class GraphNode {
public:
    explicit GraphNode(std::int16_t id) : id_(id) {}

    std::int16_t Id() const { return id_; }  // from 1 on
    // Both in the order in which they came.
    const std::vector<GraphEdge*>& Incoming() const { return incoming_; }
    const std::vector<GraphEdge*>& Outgoing() const { return outgoing_; }
    // The first such one, or none.
    GraphEdge* IncomingEdgeFrom(const GraphNode& node) const;
    GraphEdge* OutgoingEdgeTo(const GraphNode& node) const;
    // An edge from a node to itself only goes out.
    void AddEdge(GraphEdge& edge);

    bool operator==(const GraphNode& other) const { return id_ == other.id_; }
    auto operator<=>(const GraphNode& other) const { return id_ <=> other.id_; }
    std::string ToString() const;  // "[#4]"

private:
    std::int16_t id_;
    std::vector<GraphEdge*> incoming_, outgoing_;
};

// Places, and what it costs to get from one to another. Its nodes and edges stay where they are as long as it lives.
class Graph {
public:
    using EdgeCost = std::function<std::int32_t(const GraphEdge&)>;
    using EdgeFilter = std::function<bool(const GraphEdge&)>;

    Graph() = default;
    Graph(Graph&&) = default;
    Graph& operator=(Graph&&) = default;

    GraphNode& AddNode();
    GraphNode& GetNode(int id);
    GraphEdge& AddEdge(GraphNode& from, GraphNode& to, std::int32_t cost);

    const std::deque<GraphNode>& Nodes() const { return nodes_; }
    const std::deque<GraphEdge>& Edges() const { return edges_; }

    // The same nodes, and the edges that pass the filter, numbered anew. Both functions see the new edge.
    Graph Copy(const EdgeCost& cost = nullptr, const EdgeFilter& filter = nullptr) const;

private:
    std::deque<GraphNode> nodes_;
    std::deque<GraphEdge> edges_;
};

}  // namespace hearth
