#pragma once

#include <vector>

#include "engine/base/Ref.h"

namespace hearth {

class GridItem;
class ItemCell;
class SceneObject;

// Helps the player to a place while an item is dragged: a cell that it would merge with or boost shines, and what a
// booster or a box can do nothing with fades.
class DropHighlight {
public:
    // From then on it watches the drags.
    DropHighlight();

private:
    void OnDragStarted(int uid);
    void OnDropTargetHover(int ix, bool canMerge, bool canBoost);
    template <class Test>
    void FadeCells(const GridItem& dragged, Test isOfUse);
    void ClearFade();
    void ClearTarget();

    std::vector<Ref<ItemCell>> fadedCells_;
    Ref<SceneObject> target_;
};

}  // namespace hearth
