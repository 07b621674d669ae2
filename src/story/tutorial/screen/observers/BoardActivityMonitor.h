#pragma once

#include "engine/scene/Component.h"

namespace hearth {

// Whether the player is busy on the board. A finger that shows what to do comes only when nothing has happened for a
// moment, and never while an item is being dragged.
class BoardActivityMonitor {
public:
    // Listens as long as that component lives.
    explicit BoardActivityMonitor(Component& owner);
    bool IsActive() const;

private:
    double activeUntil_ = -1;
};

}  // namespace hearth
