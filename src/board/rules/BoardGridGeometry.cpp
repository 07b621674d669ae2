/*
 * Turns cell numbers into rows and columns and searches the board by them. No copy of the grid is
 * kept: it is read anew from the board context, so an answer holds only until the next change.
 * Neighbours walks fixed steps and lets a predicate choose the cells, and both the neighbour
 * searches and the outline point go through it.
 */
#include "board/rules/BoardGridGeometry.h"

#include <algorithm>
#include <limits>

#include "board/rules/BoardScreen.h"
#include "core/GameRegister.h"
#include "core/random/RandomUtils.h"
#include "data/model/CurrentBoardContext.h"
#include "engine/base/Error.h"

namespace hearth {

namespace {

using Geometry = BoardGridGeometry;

// In a fixed order: up, down, left, right, then the corners.
template <class Predicate>
std::vector<int> Neighbours(int ix, bool withDiagonals, Predicate isWanted) {
    struct Step {
        int row, column;
    };
    // The sides come first, so a search without diagonals stops after four steps. Cell 0 gives 7,
    // 1 and, with diagonals, 8.
    static constexpr Step steps[] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}, {-1, 1}, {-1, -1}, {1, 1}, {1, -1}};
    std::vector<int> found;
    for (int i = 0; i < (withDiagonals ? 8 : 4); ++i) {
        // Stepping the bare number would wrap round the edge: 6 + 1 is 7, in the next row, while
        // column 7 is skipped.
        const int row = Geometry::RowOf(ix) + steps[i].row, column = Geometry::ColumnOf(ix) + steps[i].column;
        if (row < 0 || row >= Geometry::Rows || column < 0 || column >= Geometry::Columns) continue;
        const int neighbour = row * Geometry::Columns + column;
        if (isWanted(neighbour)) found.push_back(neighbour);
    }
    return found;
}

}  // namespace

GridCells& BoardGridGeometry::Grid() const {
    return board_.Grid();
}

Shared<GridItem> BoardGridGeometry::At(int ix) const {
    const GridCells& grid = Grid();
    return ix >= 0 && ix < std::ssize(grid) ? grid[static_cast<std::size_t>(ix)] : nullptr;
}

void BoardGridGeometry::Set(int ix, Shared<GridItem> item) const {
    // The qualifier is needed: the member At hides the free function.
    hearth::At(Grid(), ix) = std::move(item);
}

int BoardGridGeometry::DistanceSquared(int a, int b) {
    const int rows = RowOf(a) - RowOf(b), columns = ColumnOf(a) - ColumnOf(b);
    return rows * rows + columns * columns;
}

bool BoardGridGeometry::IsInner(int ix) {
    const int row = RowOf(ix), column = ColumnOf(ix);
    return row > 0 && row < Rows - 1 && column > 0 && column < Columns - 1;
}

// A number outside the grid is not empty, though At gives null for it as well.
bool BoardGridGeometry::IsEmpty(int ix) const {
    return ix >= 0 && ix < std::ssize(Grid()) && !At(ix);
}

bool BoardGridGeometry::IsHidden(int ix) const {
    const Shared<GridItem> item = At(ix);
    return item && item->isHidden && !item->unknown;
}

bool BoardGridGeometry::HasEmptyCell() const {
    return std::ranges::find(Grid(), nullptr) != Grid().end();
}

std::vector<int> BoardGridGeometry::EmptyCells() const {
    std::vector<int> cells;
    const GridCells& grid = Grid();
    for (int ix = 0; ix < std::ssize(grid); ++ix)
        if (!grid[static_cast<std::size_t>(ix)]) cells.push_back(ix);
    return cells;
}

int BoardGridGeometry::NearestEmptyCell(int ix) const {
    int best = -1, bestDistance = std::numeric_limits<int>::max();
    for (const int cell : EmptyCells()) {
        const int distance = DistanceSquared(ix, cell);
        // Only a smaller distance wins: from cell 0, cells 1 and 7 are both 1 away, and 1 is kept.
        if (cell == ix || distance >= bestDistance) continue;
        best = cell;
        bestDistance = distance;
    }
    return best;
}

std::vector<int> BoardGridGeometry::EmptyNeighbours(int ix) const {
    return Neighbours(ix, true, [this](int cell) { return IsEmpty(cell); });
}

std::vector<int> BoardGridGeometry::HiddenNeighbours(int ix) const {
    return Neighbours(ix, false, [this](int cell) { return IsHidden(cell); });
}

Vector3 BoardGridGeometry::RandomOutlinePoint(int ix) const {
    const BoardScreen& screen = GameRegister::Get<BoardScreen>();
    const Vector2 half = screen.SlotSize() / 2;
    std::vector<Vector3> points;
    const auto offer = [&](float x, float y, float z) {
        const Vector3 point(x, y, z);
        // Neighbouring slots can share a corner; points within 1 unit count as one.
        const bool isTaken =
            std::ranges::any_of(points, [&](Vector3 other) { return (other - point).SquaredLength() <= 1; });
        if (!isTaken) points.push_back(point);
    };
    // Each inner neighbour offers corners of its slot: two when it lies at a side, four when
    // diagonal, one of them twice. Every board cell has such a neighbour, cell 0 has 8, so the
    // list is not left empty.
    for (const int cell : Neighbours(ix, true, IsInner)) {
        const Vector3 center = screen.SlotPosition(cell);
        if (ColumnOf(cell) != ColumnOf(ix)) {
            const float x = ColumnOf(ix) < ColumnOf(cell) ? center.x + half.x : center.x - half.x;
            offer(x, center.y + half.y, center.z);
            offer(x, center.y - half.y, center.z);
        }
        if (RowOf(cell) != RowOf(ix)) {
            const float y = RowOf(ix) < RowOf(cell) ? center.y - half.y : center.y + half.y;
            offer(center.x - half.x, y, center.z);
            offer(center.x + half.x, y, center.z);
        }
    }
    return RandomUtils::randomElement(points);
}

}  // namespace hearth
