#pragma once

#include "engine/ui/GridLayoutGroup.h"

namespace hearth {

// A grid whose last line, if it isn't full, is aligned by itself: two cards under three stand in the middle. It can
// also bend its lines into an arch.
class MergeGridLayoutGroup : public GridLayoutGroup {
    BOOST_DESCRIBE_CLASS(MergeGridLayoutGroup, (GridLayoutGroup), (offsetInRow, onlyOneRow), (), ())

public:
    // How far each child of a line is moved for every step that it is away from the line's middle: right and down. A
    // line has as many children here as the constraint counts.
    Vector2 offsetInRow;
    // Align a single line only; several are a plain grid.
    bool onlyOneRow = false;

    void Arrange(Axis axis) override;
};

}  // namespace hearth
