/*
 * Searches a grid cell by cell for a way between two cells and leaves it in the cells' parent
 * links, which FindPath then traces back from the goal.
 */
#include "location/paths/AStarFinder.h"

#include "location/paths/PathUtils.h"

namespace hearth {

CellPath& AStarFinder::FindPath(Grid& grid, Cell& start, Cell& goal, float maxCost, CellPath& result) {
    result.clear();
    if (!CanReach(grid, start, goal, maxCost)) return result;
    CellPath steps;
    PathUtils::Backtrace(goal, steps);
    return PathUtils::Compress(steps, result);
}

bool AStarFinder::CanReach(Grid& grid, Cell& start, Cell& goal, float maxCost) {
    grid.ResetCells();
    openSet_.Clear();
    const auto reach = [&](Cell& cell, float cost) {
        cell.SetG(cost);
        cell.SetH(static_cast<float>(weight_) * Heuristics::Distance(cell, goal, heuristic_));
        if (openSet_.Contains(cell))
            openSet_.UpdatePriority(cell, cell.F());
        else
            openSet_.Enqueue(cell, cell.F());
    };
    reach(start, 0);
    while (openSet_.Count() > 0) {
        Cell& cell = *openSet_.Dequeue();
        // Compared by address, so the goal must be a cell of this very grid. When start and goal
        // are one, the first round ends here.
        if (&cell == &goal) return true;
        cell.closed = true;
        grid.GetNeighbours(cell, allowedMovement_, [&](Cell& next) {
            const float cost = cell.G() + Heuristics::Distance(cell, next, Heuristics::Octile);
            // A closed cell keeps its cost, and an open one changes only for a strictly cheaper
            // way.
            if (next.closed || cost > maxCost || (next.HasG() && cost >= next.G())) return;
            next.parent = &cell;
            reach(next, cost);
        });
    }
    return false;
}

}  // namespace hearth
