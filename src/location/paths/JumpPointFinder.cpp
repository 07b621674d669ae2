/*
 * Searches a grid by jumps: for each cell taken from the queue it picks directions, and Jump names
 * the cell to go on with in each, or none. Search stores the grid, start, goal and limit in fields
 * that the helpers read, so it must set them before they run. Parent links join the cells so
 * found, and FindPath traces them back from the goal.
 */
#include "location/paths/JumpPointFinder.h"

#include "engine/base/TypeName.h"
#include "location/paths/PathUtils.h"

namespace hearth {

CellPath& JumpPointFinder::FindPath(Grid& grid, Cell& start, Cell& goal, float maxCost, CellPath& result) {
    result.clear();
    if (Search(grid, start, goal, maxCost)) PathUtils::Backtrace(goal, result);
    return result;
}

bool JumpPointFinder::CanReach(Grid& grid, Cell& start, Cell& goal, float maxCost) {
    return Search(grid, start, goal, maxCost);
}

bool JumpPointFinder::Search(Grid& grid, Cell& start, Cell& goal, float maxCost) {
    grid_ = &grid;
    startCell_ = &start;
    goalCell_ = &goal;
    maxCost_ = maxCost;
    grid.ResetCells();
    openSet_.Clear();
    // No way is shorter than the octile distance, so a smaller limit fails at once, after the old
    // marks were cleared.
    if (maxCost < Heuristics::Distance(start, goal, Heuristics::Octile)) return false;
    start.SetG(0);
    start.SetH(0);
    openSet_.Enqueue(start, 0);
    while (openSet_.Count() > 0) {
        Cell& cell = *openSet_.Dequeue();
        cell.closed = true;
        if (&cell == goalCell_) return true;
        AddSuccessors(cell);
    }
    return false;
}

void JumpPointFinder::AddSuccessors(Cell& cell) {
    neighbours_.clear();
    // Only the start comes here without a parent, as ResetCells cleared them all; it looks every
    // allowed way.
    if (cell.parent)
        FindNeighbours(cell, Grid::Direction(*cell.parent, cell));
    else
        grid_->GetNeighbours(cell, allowedMovement_, [this](Cell& neighbour) { neighbours_.push_back(&neighbour); });
    for (Cell* neighbour : neighbours_) {
        Cell* next = Jump(cell, Grid::Direction(cell, *neighbour), cell.G());
        if (!next || next->closed) continue;
        // The two cells may lie apart: three diagonal steps cost 3 * 0.41421354 + 3, about 4.24.
        const float cost = cell.G() + Heuristics::Distance(cell, *next, Heuristics::Octile);
        const bool isQueued = openSet_.Contains(*next);
        if (isQueued && cost >= next->G()) continue;
        next->parent = &cell;
        next->SetG(cost);
        // The estimate depends on the cell and the goal alone, so once is enough. F below throws
        // without it.
        if (!next->HasH()) next->SetH(Heuristics::Distance(*next, *goalCell_, heuristic_));
        if (isQueued)
            openSet_.UpdatePriority(*next, next->F());
        else
            openSet_.Enqueue(*next, next->F());
    }
}

bool JumpPointFinder::Visit(Cell& from, GridStep step) {
    Cell& cell = grid_->Beside(from, step);
    if (cell.walkable) neighbours_.push_back(&cell);
    return cell.walkable;
}

std::string JumpPointFinder::ToString() const {
    const std::string type = TypeName(typeid(*this));
    // Start and goal are set together with the grid, so without it there is nothing more to tell.
    if (!grid_) return type;
    return Format("{0}{{startCell={1}, goalCell={2}}}@{3}", type, startCell_->ToString(), goalCell_->ToString(),
                  grid_->ToString());
}

}  // namespace hearth
