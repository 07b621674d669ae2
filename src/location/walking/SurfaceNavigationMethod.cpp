/*
 * Answers whether and how one can walk between two points of a surface, with cheap tests before
 * the search. CalculatePath and PathExists both compare the budget with the flat distance, resolve
 * the ends to cells and ask whether these are joined; a free straight line then spares the finder.
 * CalculatePath searches into found_ and straightened_, which its next search overwrites, so
 * BuildPath copies the corners out.
 */
#include "location/walking/SurfaceNavigationMethod.h"

#include "engine/base/Log.h"
#include "location/paths/PathUtils.h"

namespace hearth {

SurfaceNavigationMethod::SurfaceNavigationMethod(NavGridSurface& surface)
    : surface_(&surface), finder_(JumpPointFinder::Create(nullptr, surface.AllowedMovement())) {}

NavGridPath SurfaceNavigationMethod::CalculatePath(Vector3 from, Vector3 to, float budget) {
    // No way is shorter than the flat straight line: for points 5 apart a budget of 4 fails here,
    // before any cell is looked up.
    if (budget < (to - from).Flat().Length()) return {};
    const std::optional<Ends> ends = ResolveCells(from, to);
    if (!ends || !surface_->AreJoined(ends->start, ends->goal)) return {};
    if (ends->start == ends->goal || HasLineOfSight(*ends)) {
        // If both lookups give the same cell, the target was not moved and the way may end exactly
        // at it.
        const bool isFree = surface_->AdjustToCell(to.Flat(), true) == ends->goal;
        return NavGridPath::Straight(from, isFree ? to : surface_->ToIsoPos(ends->goal));
    }
    finder_->FindPath(surface_->GetGrid(), ends->start, ends->goal, surface_->BudgetToCells(budget), found_);
    if (found_.empty()) return {};
    PathUtils::Smoothen(surface_->GetGrid(), found_, straightened_, finder_->AllowedMovement());
    return BuildPath(from, to, straightened_);
}

bool SurfaceNavigationMethod::PathExists(Vector3 from, Vector3 to, float budget) {
    if (budget < (to - from).Flat().Length()) return false;
    const std::optional<Ends> ends = ResolveCells(from, to);
    if (!ends || !surface_->AreJoined(ends->start, ends->goal)) return false;
    const float maxCost = surface_->BudgetToCells(budget);
    // No way is longer than one that touches every cell.
    const Grid& grid = surface_->GetGrid();
    // The ends are joined, so a budget this large needs no search: on a 10 by 10 grid the bound is
    // 200, while 99 diagonal steps through all 100 cells come to about 140.
    return maxCost >= static_cast<float>(2 * grid.Width() * grid.Height()) || ends->start == ends->goal ||
           HasLineOfSight(*ends) || finder_->CanReach(surface_->GetGrid(), ends->start, ends->goal, maxCost);
}

std::string SurfaceNavigationMethod::ToString() const {
    return Format("Surface({0})", surface_->Name());
}

std::optional<SurfaceNavigationMethod::Ends> SurfaceNavigationMethod::ResolveCells(Vector3 from, Vector3 to) const {
    try {
        return Ends{surface_->AdjustToCell(from.Flat(), false), surface_->AdjustToCell(to.Flat(), false)};
    } catch (const ArgumentError& error) {
        LogWarning(ToString() + ": " + error.Message());
        return std::nullopt;
    }
}

bool SurfaceNavigationMethod::HasLineOfSight(const Ends& ends) const {
    Grid& grid = surface_->GetGrid();
    return PathUtils::IsWalkableLine(PathUtils::Line(grid, ends.start.x, ends.start.y, ends.goal.x, ends.goal.y, true),
                                     grid, finder_->AllowedMovement());
}

NavGridPath SurfaceNavigationMethod::BuildPath(Vector3 from, Vector3 to, const CellPath& cells) const {
    std::vector<Vector3> corners;
    corners.reserve(cells.size() + 2);
    // Avoids a first stretch of no length when the walk begins exactly at the cell's position.
    if (from != surface_->ToIsoPos(*cells.front())) corners.push_back(from);
    for (const Cell* cell : cells) corners.push_back(surface_->ToIsoPos(*cell));
    if (*cells.back() == surface_->AdjustToCell(to.Flat(), true)) corners.push_back(to);
    return NavGridPath(std::move(corners));
}

}  // namespace hearth
