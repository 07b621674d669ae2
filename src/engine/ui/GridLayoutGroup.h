#pragma once

#include "engine/ui/LayoutGroup.h"

namespace hearth {

enum class GridCorner { UpperLeft, UpperRight, LowerLeft, LowerRight };
BOOST_DESCRIBE_ENUM(GridCorner, UpperLeft, UpperRight, LowerLeft, LowerRight)

enum class GridConstraint { Flexible, FixedColumnCount, FixedRowCount };
BOOST_DESCRIBE_ENUM(GridConstraint, Flexible, FixedColumnCount, FixedRowCount)

// Children in cells of one size, row by row or, with a vertical start axis, column by column.
class GridLayoutGroup : public LayoutGroup {
    BOOST_DESCRIBE_CLASS(GridLayoutGroup, (LayoutGroup), (), (),
                         (cellSize_, spacing_, startCorner_, startAxis_, constraint_, constraintCount_))

public:
    Vector2 CellSize() const { return cellSize_; }
    void SetCellSize(Vector2 size) { cellSize_ = size, Changed(); }
    Vector2 Spacing() const { return spacing_; }
    void SetSpacing(Vector2 spacing) { spacing_ = spacing, Changed(); }
    GridCorner StartCorner() const { return startCorner_; }
    void SetStartCorner(GridCorner corner) { startCorner_ = corner, Changed(); }
    Axis StartAxis() const { return startAxis_; }
    void SetStartAxis(Axis axis) { startAxis_ = axis, Changed(); }
    int ConstraintCount() const { return constraintCount_; }
    void SetConstraint(GridConstraint constraint, int count) {
        constraint_ = constraint, constraintCount_ = count, Changed();
    }

    void Measure(Axis axis) override;
    // The horizontal round gives all children the cell's size, the vertical one puts them into their places.
    void Arrange(Axis axis) override;

protected:
    // How many cells fit beside and below each other.
    struct Cells {
        int across, down;
    };
    Cells CountCells() const;

    LayoutWish RoomFor(const Child&, Axis) const override { return {}; }

private:
    Vector2 cellSize_{100, 100};
    Vector2 spacing_;
    GridCorner startCorner_ = GridCorner::UpperLeft;
    Axis startAxis_ = Axis::Horizontal;
    GridConstraint constraint_ = GridConstraint::Flexible;
    int constraintCount_ = 2;
};

}  // namespace hearth
