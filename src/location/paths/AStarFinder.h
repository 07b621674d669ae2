#pragma once

#include "location/paths/PathFinder.h"

namespace hearth {

// A* as everybody knows it: cell by cell. It finds what a JumpPointFinder finds, only slower, and is easier to follow
// when a way looks wrong.
class AStarFinder final : public IPathFinder {
public:
    // Without a heuristic it takes the one that fits the movement. With a weight above 1 it hurries to the goal, and no
    // longer cares whether there is a shorter way.
    AStarFinder(Heuristic heuristic, DiagonalMovement movement, double weight = 1)
        : heuristic_(HeuristicFor(movement, heuristic)), allowedMovement_(movement), weight_(weight) {}

    CellPath& FindPath(Grid& grid, Cell& start, Cell& goal, float maxCost, CellPath& result) override;
    bool CanReach(Grid& grid, Cell& start, Cell& goal, float maxCost) override;
    DiagonalMovement AllowedMovement() const override { return allowedMovement_; }

private:
    Heuristic heuristic_;
    DiagonalMovement allowedMovement_;
    double weight_;
    NodePriorityQueue<Cell, float> openSet_;
};

}  // namespace hearth
