#pragma once

#include <vector>

#include "data/model/GridItem.h"
#include "engine/base/Vector.h"

namespace hearth {

class CurrentBoardContext;

// The cells of a board, 9 rows of 7, numbered row by row from 0 to 62, and what lies next to what. It always speaks of
// the board that the player is on.
class BoardGridGeometry {
public:
    static constexpr int Columns = 7, Rows = 9, Cells = Columns * Rows;

    explicit BoardGridGeometry(CurrentBoardContext& board) : board_(board) {}

    GridCells& Grid() const;
    // None for an empty cell, and for a number that is no cell.
    Shared<GridItem> At(int ix) const;
    // Puts the item into the cell, or empties it.
    void Set(int ix, Shared<GridItem> item) const;

    static bool IsCell(int ix) { return ix >= 0 && ix < Cells; }
    static int RowOf(int ix) { return ix / Columns; }
    static int ColumnOf(int ix) { return ix % Columns; }
    static int DistanceSquared(int a, int b);
    // Not at the board's edge.
    static bool IsInner(int ix);

    bool IsEmpty(int ix) const;
    bool IsHidden(int ix) const;
    bool HasEmptyCell() const;
    std::vector<int> EmptyCells() const;
    // Of equally near ones the first; -1 when there is none. Never the cell itself.
    int NearestEmptyCell(int ix) const;
    std::vector<int> EmptyNeighbours(int ix) const;   // of all eight
    std::vector<int> HiddenNeighbours(int ix) const;  // of the four at its sides

    // A place on the screen beside the cell, between it and what lies around it.
    Vector3 RandomOutlinePoint(int ix) const;

private:
    CurrentBoardContext& board_;
};

}  // namespace hearth
