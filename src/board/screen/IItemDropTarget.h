#pragma once

namespace hearth {

class IDraggableCell;

// Where a dragged item can be let go.
class IItemDropTarget {
public:
    virtual void OnItemDrop(const IDraggableCell& source) = 0;

protected:
    ~IItemDropTarget() = default;
};

}  // namespace hearth
