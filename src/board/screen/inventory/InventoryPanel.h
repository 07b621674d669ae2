#pragma once

#include <vector>

#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"

namespace hearth {

class CanvasGroup;
class InventoryMiniCell;
class ObjectPool;
class ScrollView;

// The strip with the items that the player has put aside. It belongs to the main board: a tap puts an item back there,
// and items can be dragged in, out, and among each other.
class InventoryPanel : public Component {
    BOOST_DESCRIBE_CLASS(InventoryPanel, (Component), (CellsPool, CellsContainer, EmptyIcon, ScrollRect, NoSpaceLabel),
                         (), ())

public:
    Ref<ObjectPool> CellsPool;
    Ref<SceneObject> CellsContainer, EmptyIcon;
    Ref<ScrollView> ScrollRect;
    Ref<CanvasGroup> NoSpaceLabel;

    std::vector<Ref<InventoryMiniCell>> Cells;  // in the order of the slots

    // Once, by the board's window.
    void Init();
    void Rebuild();
    void ShowNoSpace();

    // What isn't there is left alone.
    void TweenCell(int slot);  // it grows out of nothing
    void TweenCellByUid(int uid);
    void UpdateCell(int slot);
    void RemoveCell(int ix);  // by its place in the strip
    // In the world; the strip's own place when no cell shows the item.
    Vector3 GetItemCellPos(int uid) const;
    Ref<Transform> GetTransformFirstCell() const;
    Vector2 DefaultCellSize() const { return defaultCellSize_; }

private:
    Ref<InventoryMiniCell> OfSlot(int slot) const;
    Ref<InventoryMiniCell> Find(int uid) const;
    void Grow(const Ref<InventoryMiniCell>& cell);
    void UpdateEmptyIcon();

    Vector2 defaultCellSize_;
};

}  // namespace hearth
