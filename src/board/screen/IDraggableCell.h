#pragma once

#include "engine/base/Ref.h"

namespace hearth {

class RectTransform;

// Shows one item of the player's.
class IHasUid {
public:
    virtual int Uid() const = 0;  // the item's; -1 when there is none

protected:
    ~IHasUid() = default;
};

// Where an item can be dragged away from: a slot of the board, or a cell of the inventory's strip.
class IDraggableCell : public IHasUid {
public:
    virtual int Ix() const = 0;           // where it lies now, in its board or inventory; -1 when it is gone
    virtual bool IsGridItem() const = 0;  // on the board
    virtual void Hide(bool hidden) = 0;   // the item itself, while its copy is under the finger
    virtual void ResetEffects() = 0;
    // The copy that follows the finger. Whoever drags it hands it back to the board's window.
    virtual Ref<RectTransform> CreateDraggingItem() = 0;

protected:
    ~IDraggableCell() = default;
};

}  // namespace hearth
