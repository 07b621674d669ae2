#pragma once

#include <algorithm>

#include "core/collections/CollectionUtils.h"
#include "core/collections/ListUtils.h"
#include "location/paths/PathFinder.h"

namespace hearth {

// By the whole cost, then from the lowest row and column on. Both cells need their costs.
struct CellOrder {
    int operator()(const Cell* a, const Cell* b) const {
        const CollectionUtils::NaturalOrder compare;
        if (const int byCost = compare(a->F(), b->F())) return byCost;
        return a->y != b->y ? compare(a->y, b->y) : compare(a->x, b->x);
    }
};

// Cells that wait for a search, the cheapest first. For searches that also ask what waits; whoever only takes the first
// is faster with a NodePriorityQueue.
class CellHeap {
public:
    explicit CellHeap(int capacity = 0) { cells_.reserve(static_cast<std::size_t>(std::max(64, capacity))); }

    int Count() const { return static_cast<int>(cells_.size()); }
    void Clear() { cells_.clear(); }
    bool Contains(Cell& cell) const { return CollectionUtils::binarySearch(cells_, &cell, CellOrder()) >= 0; }
    void Add(Cell& cell) {
        if (Contains(cell)) throw ArgumentError("Cell is allready in queue: " + cell.ToString());
        ListUtils::insertSorted(cells_, &cell, CellOrder(), true);
    }
    Cell* Pop() { return CollectionUtils::takeAt(cells_, 0); }
    void Remove(Cell& cell) {
        if (!ListUtils::removeSorted(cells_, &cell, CellOrder()))
            throw ArgumentError("Cell is not in queue: " + cell.ToString());
    }

private:
    CellPath cells_;
};

}  // namespace hearth
