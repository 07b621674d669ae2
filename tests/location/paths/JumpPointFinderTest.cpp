/*
 * Compares the jump point search with an A* search and with PlainSearch on random grids, for each
 * of the four rules for diagonal steps. Dijkstra's distances from one start are the measure for
 * ten goals on the same grid; both finders must agree with them on whether there is a way and on
 * how long it is. A smaller test covers the heap that hands out the cheapest cell first.
 */
#include "location/paths/JumpPointFinder.h"

#include <gtest/gtest.h>

#include "engine/base/Random.h"
#include "location/paths/AStarFinder.h"
#include "location/paths/CellHeap.h"
#include "location/paths/PathUtils.h"
#include "tests/location/paths/PlainSearch.h"

namespace hearth {
namespace {

constexpr float noLimit = std::numeric_limits<float>::infinity();
constexpr DiagonalMovement movements[] = {DiagonalMovement::Always, DiagonalMovement::Never,
                                          DiagonalMovement::IfAtMostOneObstacle, DiagonalMovement::OnlyWhenNoObstacles};

// Works for ways that name only their turning points as well: between two cells on a straight or
// diagonal line the octile distance is the cost of walking there, such as 3 times the root of 2
// from 0,0 to 3,3.
float CostOf(const CellPath& path) {
    float cost = 0;
    PathUtils::ForEachPair(
        path, [&](const Cell& a, const Cell& b) { cost += Heuristics::Distance(a, b, Heuristics::Octile); });
    return cost;
}

struct JumpPointFinderTest : testing::TestWithParam<DiagonalMovement> {
    // Draws until it hits a walkable cell, so the grid must have at least one or this never ends.
    static Cell& AnyOpenCell(Grid& grid, Random& random) {
        while (true)
            if (Cell* cell = grid.GetWalkableCellOrNull(random.Int(0, grid.Width()), random.Int(0, grid.Height())))
                return *cell;
    }
};

// From open floors to mazes: a way is found whenever there is one, it is the shortest, and each of its steps is
// allowed.
TEST_P(JumpPointFinderTest, FindsTheShortestWayOnAnyGrid) {
    // The fixed seed gives the same grids on every run, so a failure can be repeated.
    Random random(7);
    const std::unique_ptr<JumpPointFinder> finder = JumpPointFinder::Create(nullptr, GetParam());
    AStarFinder aStar(nullptr, GetParam());
    // The finders and both lists are used again for all grids, whatever their size, so anything
    // left over from an earlier search would show up as a wrong result.
    CellPath path, steps;
    int reached = 0, unreached = 0;
    for (int round = 0; round < 300; ++round) {
        Grid grid(random.Int(1, 30), random.Int(1, 30));
        const float blocked = random.Float(0, 0.6f);
        grid.ForEach([&](Cell& cell) { cell.walkable = random.Value() > blocked; });
        // Without an open cell there is neither a start nor a goal to draw.
        if (grid.CountWalkable() == 0) continue;
        PlainSearch plain(grid, GetParam());
        Cell& start = AnyOpenCell(grid, random);
        const std::vector<float> distances = plain.Dijkstra(start);
        for (int query = 0; query < 10; ++query) {
            Cell& goal = AnyOpenCell(grid, random);
            const float length = distances[static_cast<std::size_t>(plain.IndexOf(goal))];
            ASSERT_NEAR(length, plain.AStar(start, goal), 0.001);
            aStar.FindPath(grid, start, goal, noLimit, path);
            ASSERT_EQ(path.empty(), length == PlainSearch::unreachable);
            if (!path.empty()) ASSERT_NEAR(length, CostOf(path), 0.001);
            finder->FindPath(grid, start, goal, noLimit, path);
            if (length == PlainSearch::unreachable) {
                ++unreached;
                // The list may still hold the way of an earlier query, so finding none has to
                // empty it.
                ASSERT_TRUE(path.empty());
                continue;
            }
            ++reached;
            ASSERT_FALSE(path.empty());
            ASSERT_EQ(&start, path.front());
            ASSERT_EQ(&goal, path.back());
            ASSERT_NEAR(length, CostOf(path), 0.001);
            steps.clear();
            // Expand fills in the cells between the turning points; only then can each single step
            // be held against the rule for diagonals.
            PathUtils::ForEachPair(PathUtils::Expand(grid, path, steps), [&](const Cell& a, const Cell& b) {
                ASSERT_TRUE(a.IsNeighbour(b) && grid.IsValidMove(a, b, GetParam()));
            });
            // The limit is tried just above and just below the shortest length. The margin of 0.01
            // is there because lengths are sums of floats and may differ slightly in their last
            // digits.
            ASSERT_TRUE(finder->CanReach(grid, start, goal, length + 0.01f));
            ASSERT_FALSE(finder->CanReach(grid, start, goal, length - 0.01f));
        }
    }
    // Makes sure that the random grids really lead to both outcomes often enough, out of 3000
    // queries at most.
    EXPECT_GT(reached, 1000);
    EXPECT_GT(unreached, 200);
}
INSTANTIATE_TEST_SUITE_P(All, JumpPointFinderTest, testing::ValuesIn(movements),
                         [](const auto& movement) { return std::string(EnumName(movement.param)); });

TEST(CellHeap, GivesTheCheapestFirst) {
    Grid grid(3, 3);
    grid.ForEach([](Cell& cell) {
        // All cells cost 1 except 2,2, which costs 0 and must therefore come out first although it
        // is added third.
        cell.SetG(cell.IsAt(2, 2) ? 0 : 1);
        cell.SetH(0);
    });
    CellHeap heap;
    for (const auto& [x, y] : {std::pair(1, 1), {2, 0}, {2, 2}, {0, 1}}) heap.Add(grid.Get(x, y));
    EXPECT_THROW(heap.Add(grid.Get(1, 1)), ArgumentError);
    heap.Remove(grid.Get(1, 1));
    EXPECT_THROW(heap.Remove(grid.Get(1, 1)), ArgumentError);
    // The two that cost the same come out in the order in which they were added, and the removed
    // 1,1 doesn't come at all.
    for (const char* expected : {"[2,2:+]", "[2,0:+]", "[0,1:+]"}) EXPECT_EQ(expected, heap.Pop()->ToString());
}

}  // namespace
}  // namespace hearth
