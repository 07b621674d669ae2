#pragma once

#include <array>
#include <memory>

#include "location/paths/PathFinder.h"

namespace hearth {

// A* that looks only at cells where a shortest way may turn. Between them it runs along straight and diagonal lines,
// which costs no place in the queue. Where a way may turn depends on the movement: there is a class for each, in
// JumpPointRules.cpp.
class JumpPointFinder : public IPathFinder {
public:
    // Without a heuristic it takes the one that fits the movement.
    static std::unique_ptr<JumpPointFinder> Create(Heuristic heuristic, DiagonalMovement movement);

    CellPath& FindPath(Grid& grid, Cell& start, Cell& goal, float maxCost, CellPath& result) override;
    bool CanReach(Grid& grid, Cell& start, Cell& goal, float maxCost) override;
    DiagonalMovement AllowedMovement() const override { return allowedMovement_; }

    // With the last search, whose grid must still be there.
    std::string ToString() const;

protected:
    JumpPointFinder(Heuristic heuristic, DiagonalMovement movement)
        : heuristic_(HeuristicFor(movement, heuristic)), allowedMovement_(movement) {}

    // Visits the cells at which the search may go on from one that was reached in this direction.
    virtual void FindNeighbours(Cell& cell, GridStep step) = 0;
    // The next cell in this direction at which something happens: the goal, or a place to turn.
    virtual Cell* Jump(Cell& from, GridStep step, float costSoFar) = 0;

    Cell& Beside(Cell& cell, GridStep step) const { return grid_->Beside(cell, step); }
    // Takes a neighbour when it is walkable, and answers whether it is.
    bool Visit(Cell& from, GridStep step);
    // What lies to both sides of a straight step.
    static std::array<GridStep, 2> SidesOf(GridStep step);

    // Goes on until `mayTurn`, which is asked for each cell and what it costs to get there.
    template <class Test>
    Cell* JumpUntil(Cell& from, GridStep step, float costSoFar, Test mayTurn) const;
    // Whether an obstacle beside a straight way ended one step before.
    bool HasPassedObstacle(Cell& cell, GridStep step) const;
    Cell* JumpToObstacleEnd(Cell& from, GridStep step, float costSoFar) const;

private:
    bool Search(Grid& grid, Cell& start, Cell& goal, float maxCost);
    void AddSuccessors(Cell& cell);

    Heuristic heuristic_;
    DiagonalMovement allowedMovement_;
    Grid* grid_ = nullptr;
    Cell* startCell_ = nullptr;
    Cell* goalCell_ = nullptr;
    float maxCost_ = 0;
    NodePriorityQueue<Cell, float> openSet_;
    CellPath neighbours_;
};

}  // namespace hearth
