#pragma once

#include <cstdint>
#include <vector>

#include "location/paths/Grid.h"

namespace hearth {

// Numbers the regions of a grid: from each cell of one all its others can be reached, and none besides. It knows the
// grid as it stood when a region was filled.
class GridRegions {
public:
    GridRegions(Grid& grid, DiagonalMovement movement);

    // Gives the next number to the region around a cell that has none yet, and answers how many cells it has.
    int Fill(Cell& seed);
    void FillAll();

    int Count() const { return count_; }
    // From 1 on; 0 for cells of no region that was filled.
    int Of(const Cell& cell) const { return numbers_[IndexOf(cell)]; }

private:
    std::size_t IndexOf(const Cell& cell) const { return static_cast<std::size_t>(cell.x * grid_.Height() + cell.y); }

    Grid& grid_;
    DiagonalMovement movement_;
    int count_ = 0;
    std::vector<std::int16_t> numbers_;
};

}  // namespace hearth
