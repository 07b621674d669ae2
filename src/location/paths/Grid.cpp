/*
 * Keeps a rectangle of cells with a blocked border around it and answers where one can step. The
 * cells lie column by column in one vector, and lookups, columns and steps to a neighbour compute
 * their place from that order. Diagonal steps are judged in one helper by the two cells beside
 * them, both for listing neighbours and for checking a single move. To block enclaves, it lets
 * GridRegions number the connected cells.
 */
#include "location/paths/Grid.h"

#include "core/logging/ConsoleLog.h"
#include "location/paths/GridRegions.h"

namespace hearth {

namespace {

int Sign(int value) {
    return (value > 0) - (value < 0);
}

// Whether a diagonal step is allowed between these two cells.
bool IsOpenBetween(bool isOneWalkable, bool isOtherWalkable, DiagonalMovement movement) {
    switch (movement) {
        case DiagonalMovement::Always:
            return true;
        case DiagonalMovement::Never:
            return false;
        case DiagonalMovement::IfAtMostOneObstacle:
            return isOneWalkable || isOtherWalkable;
        case DiagonalMovement::OnlyWhenNoObstacles:
            return isOneWalkable && isOtherWalkable;
    }
    throw ArgumentError(Format("allowedMovement: {0}", static_cast<int>(movement)));
}

}  // namespace

Grid::Grid(int width, int height) : width_(width), height_(height) {
    cells_.reserve(static_cast<std::size_t>((width + 2) * (height + 2)));
    // The order of these loops must match IndexOf. A 12x8 grid holds 14 * 10 = 140 cells, and cell
    // 0,0 lies at index 1 * 10 + 1 = 11.
    for (int x = -1; x <= width; ++x)
        for (int y = -1; y <= height; ++y) cells_.emplace_back(x, y, InBounds(x, y));
}

Cell& Grid::Get(int x, int y) {
    if (!InBounds(x, y)) throw IndexError(Format("cell {0},{1} of {2}", x, y, ToString()));
    return cells_[IndexOf(x, y)];
}

std::span<Cell> Grid::GetColumn(int x) {
    if (!IsInsideX(x)) throw IndexError(Format("column {0} of {1}", x, ToString()));
    // Starts past the border cell at y = -1 and stops before the one at y = height.
    return {cells_.data() + IndexOf(x, 0), static_cast<std::size_t>(height_)};
}

void Grid::SetWalkable(int x, int y, bool walkable) {
    Get(x, y).walkable = walkable;
}

bool Grid::TryVisit(int x, int y, CellVisitor visitor, CellFilter filter) {
    Cell* cell = GetWalkableCellOrNull(x, y);
    if (!cell || !filter(*cell)) return false;
    visitor(*cell);
    return true;
}

void Grid::GetNeighbours(const Cell& cell, DiagonalMovement movement, CellVisitor visitor, CellFilter filter) {
    const auto visit = [&](int dx, int dy) { return TryVisit(cell.x + dx, cell.y + dy, visitor, filter); };
    // The straight steps go first because their answers decide the diagonal ones. With right
    // blocked and up open, the step to 1,1 is tried under IfAtMostOneObstacle but not under
    // OnlyWhenNoObstacles.
    const bool right = visit(1, 0), left = visit(-1, 0), up = visit(0, 1), down = visit(0, -1);
    if (IsOpenBetween(right, up, movement)) visit(1, 1);
    if (IsOpenBetween(right, down, movement)) visit(1, -1);
    if (IsOpenBetween(left, up, movement)) visit(-1, 1);
    if (IsOpenBetween(left, down, movement)) visit(-1, -1);
}

void Grid::ForEachInSquare(const Cell& center, CellVisitor visitor, int radius, bool walkableOnly, bool includeCenter) {
    for (int dx = -radius; dx <= radius; ++dx)
        for (int dy = -radius; dy <= radius; ++dy) {
            Cell* cell = GetCellOrNull(center.x + dx, center.y + dy);
            if (!cell || (!includeCenter && dx == 0 && dy == 0) || (walkableOnly && !cell->walkable)) continue;
            visitor(*cell);
        }
}

// Just the signs count: 5,-2 becomes 1,-1, a diagonal step, though the target does not lie on a
// diagonal.
GridStep Grid::NormaliseDirection(int dx, int dy) {
    return {Sign(dx), Sign(dy)};
}

GridStep Grid::Direction(const Cell& from, const Cell& to) {
    return NormaliseDirection(to.x - from.x, to.y - from.y);
}

bool Grid::IsValidMove(const Cell& from, int dx, int dy, DiagonalMovement movement) const {
    if (dx == 0 && dy == 0) throw ArgumentError("Both dx and dy are zero: not a move");
    if (!from.walkable) throw ArgumentError("From cell is NOT walkable, definition of 'valid' is unclear in this case");
    const GridStep step = NormaliseDirection(dx, dy);
    if (!IsWalkable(from.x + step.x, from.y + step.y)) return false;
    return !step.IsDiagonal() ||
           IsOpenBetween(IsWalkable(from.x + step.x, from.y), IsWalkable(from.x, from.y + step.y), movement);
}

void Grid::ResetCells() {
    for (Cell& cell : cells_) cell.Reset();
}

void Grid::SetAllWalkable() {
    // ForEach leaves out the border, which must stay blocked: Beside steps onto it without a
    // bounds check.
    ForEach([](Cell& cell) { cell.MakeWalkable(); });
}

void Grid::ForEach(CellVisitor visitor) {
    for (int x = 0; x < width_; ++x)
        for (Cell& cell : GetColumn(x)) visitor(cell);
}

void Grid::ForEachWalkable(CellVisitor visitor) {
    for (Cell& cell : cells_)
        if (cell.walkable) visitor(cell);
}

int Grid::CountWalkable() const {
    return static_cast<int>(std::ranges::count(cells_, true, &Cell::walkable));
}

void Grid::RemoveEnclaves(DiagonalMovement movement, ILog* log) {
    constexpr int mostRegions = 127;
    const int before = CountWalkable();
    GridRegions regions(*this, movement);
    int largest = 0, kept = 0;
    // Seeds come from the middle row alone; with height 8 that is row 4. A region that does not
    // touch it keeps number 0.
    for (int x = 0; x < width_; ++x) {
        Cell* seed = GetWalkableCellOrNull(x, height_ / 2);
        if (!seed || regions.Of(*seed) != 0) continue;
        if (regions.Count() == mostRegions) {
            if (log) log->Error("Too many unlinked regions in world! Grid.RemoveEnclaves failed to remove them all");
            break;
        }
        // Fill has just raised Count, so Count is the number of this region. Of two equally large
        // ones the first stays.
        if (const int size = regions.Fill(*seed); size > largest) largest = size, kept = regions.Count();
    }
    // Without any region kept is 0, and so is the number of each walkable cell, so nothing is
    // blocked.
    ForEachWalkable([&](Cell& cell) { cell.walkable = regions.Of(cell) == kept; });
    if (!log || regions.Count() <= 1) return;
    const int removed = before - CountWalkable();
    // At least two regions were filled, so before is not zero.
    const float percentage = static_cast<float>(removed) * 100 / static_cast<float>(before);
    // Whole-number division: of 100 cells, 34 removed bring the warning and 33 do not.
    if (before / 3 < removed) {
        if (log->IsWarnEnabled())
            log->Warn(Format("Removed {0:F1}% of walkable cells as enclaves! Might be map design error", percentage));
    } else if (log->IsDebugEnabled()) {
        log->Debug(
            Format("Removed {0} enclaves, containing {1:F1}% of walkable cells", regions.Count() - 1, percentage));
    }
}

std::string Grid::ToString() const {
    return Format("Grid{{{0}x{1}}}", width_, height_);
}

}  // namespace hearth
