/*
 * Numbers connected cells by spreading from a seed through the neighbours that the movement
 * allows.
 */
#include "location/paths/GridRegions.h"

namespace hearth {

GridRegions::GridRegions(Grid& grid, DiagonalMovement movement)
    : grid_(grid), movement_(movement), numbers_(static_cast<std::size_t>(grid.Width() * grid.Height())) {}

int GridRegions::Fill(Cell& seed) {
    const auto number = static_cast<std::int16_t>(++count_);
    std::vector<const Cell*> region;
    const auto take = [&](const Cell& cell) {
        if (Of(cell) != 0) return;
        numbers_[IndexOf(cell)] = number;
        region.push_back(&cell);
    };
    take(seed);
    // The list is both queue and result. It grows while the loop runs, and ends because take
    // numbers a cell at once and so adds it only once.
    for (std::size_t next = 0; next < region.size(); ++next) grid_.GetNeighbours(*region[next], movement_, take);
    return static_cast<int>(region.size());
}

void GridRegions::FillAll() {
    grid_.ForEachWalkable([this](Cell& cell) {
        if (Of(cell) == 0) Fill(cell);
    });
}

}  // namespace hearth
