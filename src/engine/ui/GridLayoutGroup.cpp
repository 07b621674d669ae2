/*
 * Lays children out in equal cells, in two rounds. The horizontal round must come first: flexible
 * grids count their columns from the width, and the rows wished for in the vertical Measure follow
 * from that. CountCells turns the constraint or the available room into columns and rows, which
 * Measure turns into lengths and Arrange into places. Real placing happens in the vertical
 * Arrange, when both sizes are known.
 */
#include "engine/ui/GridLayoutGroup.h"

#include <algorithm>
#include <cmath>

namespace hearth {

namespace {

// Counts the lines needed, the last perhaps partly filled: 7 by 3 gives 9 / 3 = 3. `by` must be
// above 0.
int RoundedUp(int count, int by) {
    return (count + by - 1) / by;
}

// As many as fit into the room; "without end" when a cell needs none.
int Fitting(float room, float cell, float spacing) {
    // Also keeps the division below from a zero or negative divisor.
    if (cell + spacing <= 0) return 1 << 20;
    // n cells have only n - 1 gaps, so one spacing is added to the room: 320 with cells of 100 and
    // gaps of 10 gives 330 / 110 = 3. The small extra absorbs rounding errors, and the minimum of
    // 1 lets callers divide by the result.
    return std::max(1, static_cast<int>(std::floor((room + spacing + 0.001f) / (cell + spacing))));
}

}  // namespace

GridLayoutGroup::Cells GridLayoutGroup::CountCells() const {
    // A constraint count below 1 counts as 1, since RoundedUp divides by it.
    const int count = static_cast<int>(Children().size()), fixed = std::max(constraintCount_, 1);
    const int others = count > fixed ? RoundedUp(count, fixed) : 1;
    switch (constraint_) {
        case GridConstraint::FixedColumnCount:
            return {fixed, others};
        case GridConstraint::FixedRowCount:
            return {others, fixed};
        case GridConstraint::Flexible:
            break;
    }
    return {Fitting(Size(Axis::Horizontal) - PaddingAlong(Axis::Horizontal), cellSize_.x, spacing_.x),
            Fitting(Size(Axis::Vertical) - PaddingAlong(Axis::Vertical), cellSize_.y, spacing_.y)};
}

void GridLayoutGroup::Measure(Axis axis) {
    const int count = static_cast<int>(Children().size());
    // The last cell has no gap after it: three cells of 100 with gaps of 10 take 330 - 10 = 320,
    // plus padding.
    const auto length = [&](int cells) {
        const bool isWidth = axis == Axis::Horizontal;
        const float cell = isWidth ? cellSize_.x : cellSize_.y, spacing = isWidth ? spacing_.x : spacing_.y;
        return PaddingAlong(axis) + static_cast<float>(cells) * (cell + spacing) - (cells > 0 ? spacing : 0);
    };
    int least = 0, most = 0;
    if (count > 0) {
        const Cells cells = CountCells();
        if (axis == Axis::Horizontal) {
            const bool isFlexible = constraint_ == GridConstraint::Flexible;
            // A flexible grid can shrink to one column but would like to be about square: 10
            // children ask for 4 columns. The width isn't settled yet, so cells.across is not used
            // for it.
            least = isFlexible ? 1 : cells.across;
            most = isFlexible ? static_cast<int>(std::ceil(std::sqrt(static_cast<float>(count)))) : cells.across;
        } else {
            // The width is known by now.
            least = most = constraint_ == GridConstraint::Flexible ? RoundedUp(count, cells.across) : cells.down;
        }
    }
    SetWish(axis, {length(least), length(most), 0});
}

void GridLayoutGroup::Arrange(Axis axis) {
    if (axis == Axis::Horizontal) {
        for (const Child& child : Children()) {
            Place(child, Axis::Horizontal, 0, cellSize_.x);
            Place(child, Axis::Vertical, 0, cellSize_.y);
        }
        return;
    }
    const int count = static_cast<int>(Children().size());
    if (count == 0) return;
    const Cells cells = CountCells();
    const bool isRows = startAxis_ == Axis::Horizontal;
    const int perLine = isRows ? cells.across : cells.down;
    const int lines = RoundedUp(count, perLine);
    // Counts only the cells in use, so that a short grid is aligned by its real extent: 2 children
    // with room for 4 in a row make a block 2 wide.
    const int across = isRows ? std::min(perLine, count) : std::min(cells.across, lines);
    const int down = isRows ? std::min(cells.down, lines) : std::min(perLine, count);
    const Vector2 step = cellSize_ + spacing_;
    const float left = StartOffset(Axis::Horizontal, static_cast<float>(across) * step.x - spacing_.x);
    const float top = StartOffset(Axis::Vertical, static_cast<float>(down) * step.y - spacing_.y);
    const bool fromRight = startCorner_ == GridCorner::UpperRight || startCorner_ == GridCorner::LowerRight;
    const bool fromBelow = startCorner_ == GridCorner::LowerLeft || startCorner_ == GridCorner::LowerRight;
    for (int i = 0; i < count; ++i) {
        // With 3 to a row, child 5 lands in column 2 of row 1, both counted from 0.
        int x = isRows ? i % perLine : i / perLine, y = isRows ? i / perLine : i % perLine;
        // Mirrors within the used block, so in a block 3 wide column 0 becomes column 2.
        if (fromRight) x = across - 1 - x;
        if (fromBelow) y = down - 1 - y;
        const Child& child = Children()[static_cast<std::size_t>(i)];
        Place(child, Axis::Horizontal, left + static_cast<float>(x) * step.x, cellSize_.x);
        Place(child, Axis::Vertical, top + static_cast<float>(y) * step.y, cellSize_.y);
    }
}

}  // namespace hearth
