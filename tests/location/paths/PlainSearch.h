/*
 * Works out the lengths of shortest ways on a grid with Boost's A* and with a plain Dijkstra, as a
 * measure for other searches. The constructor turns each permitted step between walkable cells
 * into a weighted edge, and both searches then read only that graph. It is a snapshot: cells that
 * change afterwards need a new object. IndexOf ties cells, graph nodes and result lists together.
 * AStar writes into lists that are kept between calls, while Dijkstra makes its own.
 */
#pragma once

#include <boost/graph/astar_search.hpp>
#include <boost/graph/compressed_sparse_row_graph.hpp>
#include <boost/range/iterator_range.hpp>
#include <limits>

#include "location/paths/PathFinder.h"

namespace hearth {

// Grids as other searches see them: a graph of single steps, made from the rules of movement alone.
class PlainSearch {
public:
    static constexpr float unreachable = std::numeric_limits<float>::max();

    // Boost is told that the edges are sorted by where they start, so the cells have to be visited
    // in the order of IndexOf, column by column.
    PlainSearch(Grid& grid, DiagonalMovement movement) : grid_(grid) {
        std::vector<std::pair<int, int>> steps;
        std::vector<float> costs;
        grid.ForEachWalkable([&](Cell& cell) {
            for (int dx = -1; dx <= 1; ++dx)
                for (int dy = -1; dy <= 1; ++dy) {
                    // At the border this asks for cells outside the grid, such as x = -1, and
                    // counts on the answer that they aren't walkable.
                    if ((dx == 0 && dy == 0) || !grid.IsWalkable(cell.x + dx, cell.y + dy)) continue;
                    const bool isDiagonal = dx != 0 && dy != 0;
                    // The sum is 0, 1 or 2. With one wall beside a diagonal step it is 1, which is
                    // enough for IfAtMostOneObstacle but not for OnlyWhenNoObstacles.
                    const int open = grid.IsWalkable(cell.x + dx, cell.y) + grid.IsWalkable(cell.x, cell.y + dy);
                    if (isDiagonal && open < NeededBeside(movement)) continue;
                    // Steps and costs grow together, because the graph matches them by position.
                    steps.emplace_back(IndexOf(cell), IndexOf(grid.Get(cell.x + dx, cell.y + dy)));
                    costs.push_back(isDiagonal ? 1 + Heuristics::OctileFactor : 1);
                }
        });
        // Walls are nodes too, only without edges. So the index of any cell fits the graph and the
        // lists without a translation.
        const auto count = static_cast<std::size_t>(grid.Width() * grid.Height());
        graph_ = Steps(boost::edges_are_sorted, steps.begin(), steps.end(), costs.begin(), count);
        costs_.resize(count);
        distances_.resize(count);
        before_.resize(count);
        colors_.resize(count);
    }

    // The length of the shortest way.
    float AStar(const Cell& start, const Cell& goal) {
        const auto toGoal = [&](std::size_t node) {
            // Undoes IndexOf: on a grid of height 6, node 13 is x = 2, y = 1.
            const auto [x, y] = std::div(static_cast<int>(node), grid_.Height());
            return Heuristics::Distance(Vector2(static_cast<float>(x), static_cast<float>(y)), Vector2(goal.x, goal.y),
                                        Heuristics::Octile);
        };
        const auto index = get(boost::vertex_index, graph_);
        const auto map = [&](auto& list) { return boost::make_iterator_property_map(list.begin(), index); };
        // Boost's search has no other way to stop early, so the visitor throws once the goal is
        // taken from the queue. If the goal can't be reached, the search runs dry and its distance
        // stays `unreachable`. Boost sets all the lists to their starting values first, so nothing
        // is left over from an earlier call.
        try {
            boost::astar_search(graph_, static_cast<std::size_t>(IndexOf(start)), toGoal,
                                boost::weight_map(get(boost::edge_bundle, graph_))
                                    .predecessor_map(map(before_))
                                    .rank_map(map(costs_))
                                    .distance_map(map(distances_))
                                    .color_map(map(colors_))
                                    .distance_inf(unreachable)
                                    .visitor(StopAt{{}, static_cast<std::size_t>(IndexOf(goal))}));
        } catch (const Arrived&) {
        }
        return distances_[static_cast<std::size_t>(IndexOf(goal))];
    }

    // From the start to all cells, column by column.
    std::vector<float> Dijkstra(const Cell& start) const {
        std::vector<float> distances(num_vertices(graph_), unreachable);
        std::vector<bool> isDone(distances.size());
        distances[static_cast<std::size_t>(IndexOf(start))] = 0;
        while (true) {
            // An index past the end stands for "none found yet". As the first candidate has to be
            // nearer than `unreachable`, cells without a way are never picked, and the loop ends
            // when only such cells are left.
            std::size_t next = distances.size();
            for (std::size_t i = 0; i < distances.size(); ++i)
                if (!isDone[i] && distances[i] < (next < distances.size() ? distances[next] : unreachable)) next = i;
            if (next == distances.size()) return distances;
            isDone[next] = true;
            // Finished cells needn't be skipped: costs are positive, so a way through a farther
            // cell can't shorten theirs.
            for (const auto edge : boost::make_iterator_range(out_edges(next, graph_))) {
                float& distance = distances[target(edge, graph_)];
                distance = std::min(distance, distances[next] + graph_[edge]);
            }
        }
    }

    int IndexOf(const Cell& cell) const { return cell.x * grid_.Height() + cell.y; }

private:
    using Steps = boost::compressed_sparse_row_graph<boost::directedS, boost::no_property, float>;
    struct Arrived {};
    struct StopAt : boost::default_astar_visitor {
        std::size_t goal;
        // Called when a node is taken from the queue, not when it is first seen; at first sight
        // its distance might still shrink.
        void examine_vertex(std::size_t node, const Steps&) const {
            if (node == goal) throw Arrived();
        }
    };

    // How many of the two cells beside a diagonal step must be open.
    static int NeededBeside(DiagonalMovement movement) {
        switch (movement) {
            case DiagonalMovement::Always:
                return 0;
            case DiagonalMovement::IfAtMostOneObstacle:
                return 1;
            case DiagonalMovement::OnlyWhenNoObstacles:
                return 2;
            default:
                // More than two can't be open, so every other kind of movement gets no diagonal
                // steps at all.
                return 3;
        }
    }

    // Held by reference for its height and cells, so the grid has to outlive the search.
    Grid& grid_;
    Steps graph_;
    // The costs are the way so far plus the estimate to the goal, by which A* orders its queue;
    // the distances are the way so far alone.
    std::vector<float> costs_, distances_;
    std::vector<std::size_t> before_;
    std::vector<boost::default_color_type> colors_;
};

}  // namespace hearth
