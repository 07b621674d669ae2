#pragma once

#include <iterator>

#include "location/paths/PathFinder.h"

namespace hearth {

// The cells on the straight line between two places, one after another as they are asked for.
class CellLine {
public:
    CellLine(Grid& grid, int x0, int y0, int x1, int y1, bool includeEnd);

    class Iterator {
    public:
        explicit Iterator(const CellLine& line)
            : line_(&line), x_(line.x0_), y_(line.y0_), error_(line.dx_ - line.dy_) {}

        Cell& operator*() const { return line_->grid_->Get(x_, y_); }
        Iterator& operator++();
        bool operator==(std::default_sentinel_t) const;

    private:
        const CellLine* line_;
        int x_, y_, error_;
        bool isBeyondEnd_ = false;
    };
    Iterator begin() const { return Iterator(*this); }
    std::default_sentinel_t end() const { return {}; }

private:
    Grid* grid_;
    int x0_, y0_, x1_, y1_;
    int dx_, dy_;
    GridStep step_;
    bool includesEnd_;
};

// What is done with found ways. "Result" is a list that the caller gives, so that it can be used again; it is answered.
namespace PathUtils {

// From the search's start to the goal that it reached.
void Backtrace(Cell& goal, CellPath& result);

inline bool IsEmpty(const CellPath& path) {
    return path.empty();
}
template <class Visitor>
void ForEachPair(const CellPath& path, Visitor visitor) {
    for (std::size_t i = 1; i < path.size(); ++i) visitor(*path[i - 1], *path[i]);
}
// As the crow flies between its cells.
float Length(const CellPath& path);

inline CellLine Line(Grid& grid, int x0, int y0, int x1, int y1, bool includeEnd) {
    return {grid, x0, y0, x1, y1, includeEnd};
}
// Whether one can go along it step by step.
bool IsWalkableLine(const CellLine& line, const Grid& grid, DiagonalMovement movement);

// Leaves out every cell that need not be touched, since a walkable line leads past it.
CellPath& Smoothen(Grid& grid, const CellPath& path, CellPath& result, DiagonalMovement movement);
// Keeps the ends and the cells at which the direction changes.
CellPath& Compress(const CellPath& path, CellPath& result);
// Appends the path with all cells between its own.
CellPath& Expand(Grid& grid, const CellPath& path, CellPath& result);

}  // namespace PathUtils

}  // namespace hearth
