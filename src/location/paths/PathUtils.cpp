/*
 * Steps through the cells between two places with whole numbers only, and uses such lines to
 * shorten a path or to fill it up. Smoothen tests lines for walkability, Expand collects their
 * cells, and the rest works on the path's own cells. Expand appends to its result while the others
 * replace it. For longer paths, the path and the result must be two different lists, since the
 * result is written while the path is still read.
 */
#include "location/paths/PathUtils.h"

#include <cstdlib>

namespace hearth {

CellLine::CellLine(Grid& grid, int x0, int y0, int x1, int y1, bool includeEnd)
    : grid_(&grid),
      x0_(x0),
      y0_(y0),
      x1_(x1),
      y1_(y1),
      dx_(std::abs(x1 - x0)),
      dy_(std::abs(y1 - y0)),
      step_(Grid::NormaliseDirection(x1 - x0, y1 - y0)),
      includesEnd_(includeEnd) {}

bool CellLine::Iterator::operator==(std::default_sentinel_t) const {
    // Without its end, a line from a cell to itself is empty; with it, that one cell comes once.
    return isBeyondEnd_ || (!line_->includesEnd_ && x_ == line_->x1_ && y_ == line_->y1_);
}

CellLine::Iterator& CellLine::Iterator::operator++() {
    // Noted before the step, because the step leads past the end, to a place that must not be
    // read.
    isBeyondEnd_ = x_ == line_->x1_ && y_ == line_->y1_;
    // Kept, so that both tests see the same error; when both hold, the step is diagonal. From (0,
    // 0) to (3, 1) the error begins at 2, and the cells are (0, 0), (1, 0), (2, 1), (3, 1).
    const int doubled = 2 * error_;
    if (doubled > -line_->dy_) {
        error_ -= line_->dy_;
        x_ += line_->step_.x;
    }
    if (doubled < line_->dx_) {
        error_ += line_->dx_;
        y_ += line_->step_.y;
    }
    return *this;
}

void PathUtils::Backtrace(Cell& goal, CellPath& result) {
    result.clear();
    // The start must have no parent, as only that ends the loop.
    for (Cell* cell = &goal; cell; cell = cell->parent) result.push_back(cell);
    std::ranges::reverse(result);
}

float PathUtils::Length(const CellPath& path) {
    float length = 0;
    ForEachPair(path,
                [&](const Cell& a, const Cell& b) { length += Heuristics::Distance(a, b, Heuristics::Euclidean); });
    return length;
}

bool PathUtils::IsWalkableLine(const CellLine& line, const Grid& grid, DiagonalMovement movement) {
    const Cell* previous = nullptr;
    for (const Cell& cell : line) {
        if (!cell.walkable || (previous && !grid.IsValidMove(*previous, cell, movement))) return false;
        previous = &cell;
    }
    return true;
}

CellPath& PathUtils::Smoothen(Grid& grid, const CellPath& path, CellPath& result, DiagonalMovement movement) {
    if (path.size() < 3) return result = path;
    const Cell* anchor = path.front();
    result.assign(1, path.front());
    for (std::size_t i = 2; i < path.size(); ++i) {
        // The anchor is the last cell kept. With A, B, C, D, where A sees C but not D, C is kept
        // when D fails, and the result is A, C, D.
        if (IsWalkableLine(Line(grid, anchor->x, anchor->y, path[i]->x, path[i]->y, true), grid, movement)) continue;
        anchor = path[i - 1];
        result.push_back(path[i - 1]);
    }
    result.push_back(path.back());
    return result;
}

CellPath& PathUtils::Compress(const CellPath& path, CellPath& result) {
    if (path.size() < 3) return result = path;
    result.assign(1, path.front());
    // (0, 0), (1, 0), (2, 0), (2, 1) becomes (0, 0), (2, 0), (2, 1).
    for (std::size_t i = 1; i + 1 < path.size(); ++i)
        if (Grid::Direction(*path[i - 1], *path[i]) != Grid::Direction(*path[i], *path[i + 1]))
            result.push_back(path[i]);
    result.push_back(path.back());
    return result;
}

CellPath& PathUtils::Expand(Grid& grid, const CellPath& path, CellPath& result) {
    ForEachPair(path, [&](const Cell& a, const Cell& b) {
        // The end is left out because the next pair begins with it; the very last cell is added
        // afterwards.
        for (Cell& cell : Line(grid, a.x, a.y, b.x, b.y, false)) result.push_back(&cell);
    });
    if (!path.empty()) result.push_back(path.back());
    return result;
}

}  // namespace hearth
