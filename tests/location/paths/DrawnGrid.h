#pragma once

#include <string>
#include <vector>

#include "location/paths/PathFinder.h"

namespace hearth {

// A grid as it is seen from above: the first text is the row with the greatest y, '#' is blocked.
inline Grid DrawnGrid(const std::vector<std::string>& rows) {
    Grid grid(static_cast<int>(rows.front().size()), static_cast<int>(rows.size()));
    grid.ForEach([&](Cell& cell) {
        cell.walkable =
            rows[rows.size() - 1 - static_cast<std::size_t>(cell.y)][static_cast<std::size_t>(cell.x)] != '#';
    });
    return grid;
}

inline std::vector<std::string> Drawn(Grid& grid) {
    std::vector<std::string> rows(static_cast<std::size_t>(grid.Height()));
    for (int y = 0; y < grid.Height(); ++y)
        for (int x = 0; x < grid.Width(); ++x)
            rows[static_cast<std::size_t>(grid.Height() - 1 - y)] += grid.IsWalkable(x, y) ? '.' : '#';
    return rows;
}

template <class Cells>
std::string TextOf(const Cells& cells) {
    std::string text;
    for (const auto& cell : cells) text += (text.empty() ? "" : " ") + Format("{0},{1}", cell->x, cell->y);
    return text;
}

}  // namespace hearth
