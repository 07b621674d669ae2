#pragma once

#include <string>
#include <vector>

#include "location/paths/Grid.h"
#include "location/paths/Heuristics.h"

namespace hearth {

using CellPath = std::vector<Cell*>;

// Finds ways over a grid that are no longer than `maxCost`. A straight step costs 1, a diagonal one about 1.41.
class IPathFinder {
public:
    virtual ~IPathFinder() = default;

    // Fills the result with the cells at which the way turns, the first and the last one included; with none when there
    // is no way.
    virtual CellPath& FindPath(Grid& grid, Cell& start, Cell& goal, float maxCost, CellPath& result) = 0;
    virtual bool CanReach(Grid& grid, Cell& start, Cell& goal, float maxCost) = 0;
    virtual DiagonalMovement AllowedMovement() const = 0;
};

// The heuristic that fits a movement, unless one is given.
inline Heuristic HeuristicFor(DiagonalMovement movement, Heuristic given = nullptr) {
    if (given) return given;
    return movement == DiagonalMovement::Never ? Heuristics::Manhattan : Heuristics::Octile;
}

}  // namespace hearth
