/*
 * Searches small directed graphs and compares the ways found, their costs and their limits with
 * sums done by hand. The fixture gives each test five nodes without edges, numbered from 1, and
 * Join adds edges in one direction. A finder is bound to a graph, Search fixes the start, and
 * GetPath and IsReachable then answer for that start until the next Search.
 */
#include "location/paths/GraphPathFinder.h"

#include <gtest/gtest.h>

#include "engine/base/Error.h"

namespace hearth {
namespace {

struct GraphTest : testing::Test {
    GraphTest() {
        for (int i = 0; i < 5; ++i) graph.AddNode();
    }
    void Join(int from, int to, int cost) { graph.AddEdge(graph.GetNode(from), graph.GetNode(to), cost); }
    std::string Path(GraphPathFinder& finder, int to) {
        const std::optional<GraphPath> path = finder.GetPath(to);
        return path ? path->ToString() : "none";
    }

    Graph graph;
};

// Charges for edges that leave node 2 only, and counts how often it is asked.
struct Tolls final : IEdgeExtraCost {
    int asked = 0, toll = 10;
    std::int32_t ExtraCost(const GraphNode& from, const GraphNode&) override {
        ++asked;
        return from.Id() == 2 ? toll : 0;
    }
};

TEST_F(GraphTest, FindsTheCheapestWay) {
    Join(1, 2, 2);
    Join(2, 3, 2);
    Join(1, 3, 5);
    Join(3, 4, 1);
    GraphPathFinder finder(graph);
    finder.Search(1);
    // By node 2 the way to 3 costs 2 + 2 = 4, less than the direct 5, and the last edge adds 1.
    EXPECT_EQ(
        "GraphPath{distanceCost=5, extraCost=0, totalCost=5, risk=0.00% path=[[#1], [#2], [#3], [#4]], edgeCount=3}",
        Path(finder, 4));
    EXPECT_EQ("none", Path(finder, 5));
    EXPECT_EQ(0, finder.GetPath(1)->EdgeCount());
    finder.Search(3);  // edges lead one way only
    EXPECT_FALSE(finder.IsReachable(1));

    Tolls tolls;
    GraphPathFinder withTolls(graph, &tolls);
    withTolls.Search(1);
    // With the toll, going by node 2 would cost 2 + 12 + 1 = 15, so the direct way at 5 + 1 = 6
    // wins.
    EXPECT_EQ("GraphPath{distanceCost=6, extraCost=0, totalCost=6, risk=0.00% path=[[#1], [#3], [#4]], edgeCount=2}",
              Path(withTolls, 4));
    withTolls.Search(2);
    // The risk is the extra cost in relation to the distance: 10 / 3 is 333.33%.
    EXPECT_EQ(
        "GraphPath{distanceCost=3, extraCost=10, totalCost=13, risk=333.33% path=[[#2], [#3], [#4]], edgeCount=2}",
        Path(withTolls, 4));
    // The second search uses two of the four edges again without asking again.
    EXPECT_EQ(4, tolls.asked);  // once for each edge
    tolls.toll = -1;
    EXPECT_THROW(GraphPathFinder(graph, &tolls).Search(2), ArgumentError);
}

// Costs of a way that cannot be gone are as high as numbers go; three of them add up to more than 32 bits hold.
TEST_F(GraphTest, LooksNoFartherThanItsLimit) {
    constexpr int closed = (1 << 30) - 1;
    Join(1, 2, closed);
    Join(2, 3, closed);
    Join(3, 4, closed);
    Join(1, 5, 9);
    Join(5, 3, 3);
    GraphPathFinder near(graph, nullptr, 9);
    near.Search(1);
    // Node 5 costs exactly 9, so the limit itself is still within reach; node 3 would cost 12.
    EXPECT_TRUE(near.IsReachable(5));
    EXPECT_FALSE(near.IsReachable(3));
    GraphPathFinder far(graph, nullptr, closed);
    far.Search(1);
    EXPECT_EQ(12, far.GetPath(3)->totalCost);
    // The edges to node 4 add up to 12 + closed, just above the limit, and it must still count as
    // reachable.
    EXPECT_TRUE(far.IsReachable(2) && far.IsReachable(4));
    GraphPathFinder endless(graph);
    // Joined after the finder was made, and still the search has to use it: 2, 3, 4, 1, 5 is the
    // only way and costs three times closed plus 9.
    Join(4, 1, closed);
    endless.Search(2);
    EXPECT_TRUE(endless.IsReachable(5));
}

TEST_F(GraphTest, ACopyNumbersItsEdgesAnew) {
    Join(1, 2, 1);
    Join(2, 3, 2);
    Join(3, 1, 3);
    // The filter sees the new costs: the edge from 2 to 3 becomes 20 and is dropped, so the one
    // from 3 to 1 moves up from number 3 to 2.
    Graph copy = graph.Copy([](const GraphEdge& edge) { return edge.cost * 10; },
                            [](const GraphEdge& edge) { return edge.cost != 20; });
    ASSERT_EQ(2u, copy.Edges().size());
    EXPECT_EQ("{[#3] [#1] 30}", copy.Edges()[1].ToString());
    EXPECT_EQ(2, copy.Edges()[1].id);
    EXPECT_EQ(nullptr, copy.GetNode(2).OutgoingEdgeTo(copy.GetNode(3)));
    EXPECT_EQ(&copy.Edges()[1], copy.GetNode(1).IncomingEdgeFrom(copy.GetNode(3)));
    EXPECT_THROW(copy.GetNode(2).AddEdge(graph.AddEdge(graph.GetNode(4), graph.GetNode(5), 1)), ArgumentError);
}

}  // namespace
}  // namespace hearth
