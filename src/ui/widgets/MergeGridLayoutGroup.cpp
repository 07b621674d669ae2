/*
 * Places children in a grid whose last line can begin at a place of its own. The base class
 * handles the horizontal pass; the other pass then sets place and size on both axes. Lines run
 * along StartAxis, and a start corner on the right or below mirrors the counting.
 */
#include "ui/widgets/MergeGridLayoutGroup.h"

#include <algorithm>
#include <cmath>

#include "engine/content/ComponentType.h"

namespace hearth {

HEARTHFOLD_COMPONENT(MergeGridLayoutGroup);

namespace {

// How many steps a child is away from the middle of its line of `length`.
int StepsFromMiddle(int place, int length) {
    // In a line of 3 the steps are 1, 0, 1; in a line of 4 they are 1, 0, 0, 1, as the middle pair
    // both count as 0.
    return static_cast<int>(std::floor(std::abs(static_cast<float>(place) + 0.5f - static_cast<float>(length) / 2)));
}

}  // namespace

void MergeGridLayoutGroup::Arrange(Axis axis) {
    if (axis == Axis::Horizontal) return GridLayoutGroup::Arrange(axis);  // sizes
    const int count = static_cast<int>(Children().size());
    if (count == 0) return;
    const bool isRows = StartAxis() == Axis::Horizontal;
    const Cells cells = CountCells();
    const int perLine = std::max(1, isRows ? cells.across : cells.down);
    // 7 children at 3 per line make 3 lines, the last with 1; with 6 children the last line is
    // full and has 3.
    const int lines = (count + perLine - 1) / perLine, lastCount = count - (lines - 1) * perLine;

    const Vector2 step = CellSize() + Spacing();
    // Where a block of so many cells along the lines, and of all lines, begins.
    const auto startOf = [&](int alongLine) {
        const int across = isRows ? alongLine : std::min(cells.across, lines);
        const int down = isRows ? std::min(cells.down, lines) : alongLine;
        // Each cell brings a spacing with it, so the one after the last cell is taken off.
        return Vector2{StartOffset(Axis::Horizontal, static_cast<float>(across) * step.x - Spacing().x),
                       StartOffset(Axis::Vertical, static_cast<float>(down) * step.y - Spacing().y)};
    };
    const int longest = std::min(perLine, count);
    const Vector2 start = startOf(longest), lastStart = startOf(lastCount);
    const GridCorner corner = StartCorner();
    const bool fromRight = corner == GridCorner::UpperRight || corner == GridCorner::LowerRight;
    const bool fromBelow = corner == GridCorner::LowerLeft || corner == GridCorner::LowerRight;
    const int archLength = std::max(1, ConstraintCount());

    for (int i = 0; i < count; ++i) {
        // With onlyOneRow the special start is used just when everything fits in one line.
        const bool isLast = onlyOneRow ? perLine >= count : i >= count - lastCount;
        int along = i % perLine, line = i / perLine;
        // Mirrored within the line's own block: a last line of 2 is turned around as 1, 0, not
        // against the longest line.
        if (isRows ? fromRight : fromBelow) along = (isLast ? lastCount : longest) - 1 - along;
        if (isRows ? fromBelow : fromRight) line = std::min(isRows ? cells.down : cells.across, lines) - 1 - line;
        // Arches are counted by the constraint and not by perLine; a last arch that isn't full
        // bends around its own middle.
        const int firstOfArch = i - i % archLength;
        const int bend = StepsFromMiddle(i - firstOfArch, std::min(archLength, count - firstOfArch));

        const Vector2 cell{static_cast<float>(isRows ? along : line), static_cast<float>(isRows ? line : along)};
        const Vector2 place = (isLast ? lastStart : start) + cell * step + offsetInRow * static_cast<float>(bend);
        const Child& child = Children()[static_cast<std::size_t>(i)];
        Place(child, Axis::Horizontal, place.x, CellSize().x);
        Place(child, Axis::Vertical, place.y, CellSize().y);
    }
}

}  // namespace hearth
