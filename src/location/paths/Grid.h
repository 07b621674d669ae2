#pragma once

#include <boost/describe/enum.hpp>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "engine/record/FunctionRef.h"
#include "location/paths/Cell.h"

namespace hearth {

class ILog;

// Which diagonal steps there are beside the four straight ones. The "obstacles" are the two cells that such a step
// passes between.
enum class DiagonalMovement : std::int32_t { Always = 1, Never, IfAtMostOneObstacle, OnlyWhenNoObstacles };
BOOST_DESCRIBE_ENUM(DiagonalMovement, Always, Never, IfAtMostOneObstacle, OnlyWhenNoObstacles)

using CellVisitor = FunctionRef<void(Cell&)>;
using CellFilter = FunctionRef<bool(const Cell&)>;
inline constexpr auto everyCell = [](const Cell&) { return true; };

struct GridStep {
    int x, y;

    bool IsDiagonal() const { return x != 0 && y != 0; }
    friend GridStep operator+(GridStep a, GridStep b) { return {a.x + b.x, a.y + b.y}; }
    friend GridStep operator-(GridStep a, GridStep b) { return {a.x - b.x, a.y - b.y}; }
    bool operator==(const GridStep&) const = default;
};

// Where one can walk: a rectangle of cells, and nothing around it. It serves one search at a time, which leaves its
// marks in the cells. An unknown movement throws ArgumentError wherever one is given.
class Grid {
public:
    Grid() : Grid(0, 0) {}
    Grid(int width, int height);
    Grid(Grid&&) = default;
    Grid& operator=(Grid&&) = default;

    int Width() const { return width_; }
    int Height() const { return height_; }
    // These three throw IndexError outside of the grid.
    Cell& Get(int x, int y);
    std::span<Cell> GetColumn(int x);
    void SetWalkable(int x, int y, bool walkable);

    bool IsInsideX(int x) const { return x >= 0 && x < width_; }
    bool IsInsideY(int y) const { return y >= 0 && y < height_; }
    bool InBounds(int x, int y) const { return IsInsideX(x) && IsInsideY(y); }
    // What lies outside is blocked.
    bool IsWalkable(int x, int y) const { return InBounds(x, y) && cells_[IndexOf(x, y)].walkable; }
    Cell* GetCellOrNull(int x, int y) { return InBounds(x, y) ? &cells_[IndexOf(x, y)] : nullptr; }
    Cell* GetWalkableCellOrNull(int x, int y) { return IsWalkable(x, y) ? &cells_[IndexOf(x, y)] : nullptr; }
    // One of the eight around a cell of the grid. Beyond the edge there is a border of blocked cells, so that searches
    // need no look at the bounds.
    Cell& Beside(Cell& cell, GridStep step) { return (&cell)[step.x * (height_ + 2) + step.y]; }

    // Calls the visitor, and answers true, when the cell is walkable and passes the filter.
    bool TryVisit(int x, int y, CellVisitor visitor, CellFilter filter = everyCell);
    // Where one step can lead. A straight neighbour that the filter refuses is an obstacle for the diagonal ones.
    void GetNeighbours(const Cell& cell, DiagonalMovement movement, CellVisitor visitor, CellFilter filter = everyCell);
    void ForEachInSquare(const Cell& center, CellVisitor visitor, int radius, bool walkableOnly, bool includeCenter);

    static GridStep NormaliseDirection(int dx, int dy);
    static GridStep Direction(const Cell& from, const Cell& to);
    // A single step that way, however far it is. Throws for none at all and for one from a blocked cell.
    bool IsValidMove(const Cell& from, int dx, int dy, DiagonalMovement movement) const;
    bool IsValidMove(const Cell& from, const Cell& to, DiagonalMovement movement) const {
        return IsValidMove(from, to.x - from.x, to.y - from.y, movement);
    }

    void ResetCells();
    void SetAllWalkable();
    // Column by column.
    void ForEach(CellVisitor visitor);
    void ForEachWalkable(CellVisitor visitor);
    int CountWalkable() const;

    // Blocks all cells but the largest region that crosses the middle row, so that nobody is sent to where no way
    // leads. A grid without any such region stays as it is.
    void RemoveEnclaves(DiagonalMovement movement, ILog* log = nullptr);

    std::string ToString() const;  // "Grid{12x8}"

private:
    std::size_t IndexOf(int x, int y) const { return static_cast<std::size_t>((x + 1) * (height_ + 2) + y + 1); }

    int width_, height_;
    std::vector<Cell> cells_;  // column by column, with the border
};

}  // namespace hearth
