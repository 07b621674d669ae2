/*
 * Keeps the strip of cells in step with the main board's inventory. Rebuild matches items to cells
 * by uid, reuses the cells it finds, takes new ones from the pool and returns the rest. Cells
 * holds them in the order shown, which may include one whose item has left the inventory, so a
 * slot number and an index in Cells can differ. Init comes first, since it measures the cell size
 * that the growing animation and the mini cells use.
 */
#include "board/screen/inventory/InventoryPanel.h"

#include <algorithm>
#include <utility>

#include "board/rules/BoardController.h"
#include "board/screen/ItemDragController.h"
#include "board/screen/inventory/InventoryMiniCell.h"
#include "core/GameRegister.h"
#include "core/pools/ObjectPool.h"
#include "data/model/CurrentBoardContext.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GraphicTweens.h"
#include "engine/ui/ScrollView.h"

namespace hearth {

HEARTHFOLD_COMPONENT(InventoryPanel);

void InventoryPanel::Init() {
    // A cell is borrowed just to read its size before anything resizes it.
    SceneObject& sample = CellsPool->GetObject(true, CellsContainer.Get());
    defaultCellSize_ = sample.Rect().SizeDelta();
    CellsPool->ReturnObject(sample);
    // Rebuild goes first, as the new item must have a cell before that cell can grow.
    GameRegister::Get<BoardController>().OnMovedToInventory.Add({this, [this](int uid) {
                                                                     Rebuild();
                                                                     TweenCellByUid(uid);
                                                                 }});
    NoSpaceLabel->Object().SetActive(false);
    Rebuild();
}

void InventoryPanel::Rebuild() {
    CurrentBoardContext& board = GameRegister::Get<CurrentBoardContext>();
    // On another board the strip keeps the cells it has.
    if (!board.IsMainBoard()) return;
    // An item keeps its cell: a finger may be on it.
    std::vector<Ref<InventoryMiniCell>> before = std::exchange(Cells, {});
    for (const Shared<GridItem>& item : board.Inventory()) {
        if (!item) continue;
        const auto known = std::ranges::find(before, item->uid, [](const auto& cell) { return cell->Uid(); });
        const bool isNew = known == before.end();
        InventoryMiniCell& cell = isNew ? CellsPool->Get<InventoryMiniCell>(true, CellsContainer.Get()) : **known;
        // A matched cell leaves the old list, so what remains there after the loop is no longer in
        // the inventory.
        if (!isNew) before.erase(known);
        // A growing tween that is still running would change the size that Hide sets below.
        Tweens::Get().Stop(cell.Rect());
        cell.Rect().SetLocalScale(1);
        cell.Object().SetSiblingIndex(static_cast<int>(Cells.size()));
        cell.Init(item);
        // An item under the finger stays collapsed, even if the strip is rebuilt during the drag.
        cell.Hide(GameRegister::Get<ItemDragController>().IsDraggingUid(item->uid));
        Cells.push_back(&cell);
    }
    for (const Ref<InventoryMiniCell>& cell : before) CellsPool->ReturnObject(cell->Object());
    UpdateEmptyIcon();
}

void InventoryPanel::UpdateEmptyIcon() {
    EmptyIcon->SetActive(Cells.empty());
}

void InventoryPanel::ShowNoSpace() {
    Transform& label = NoSpaceLabel->GetTransform();
    NoSpaceLabel->Object().SetActive(true);
    // Earlier tweens are stopped, so a repeated call shows the label afresh instead of letting an
    // old fade hide it.
    Tweens::Get().Stop(*NoSpaceLabel);
    Tweens::Get().Stop(label);
    Tweens::Get().Stop(GetTransform());
    PunchPosition(GetTransform(), {15, 0, 0}, 0.3, 15).Start();
    NoSpaceLabel->SetAlpha(1);
    label.SetLocalScale(0);
    ScaleTo(label, 1, 0.2).With(EaseKind::OutBack).Wait(0.3).Start();
    // The label is gone after about 2.1 seconds: 1.8 of waiting and 0.3 of fading.
    FadeTo(*NoSpaceLabel, 0, 0.3)
        .Wait(1.8)
        .Unscaled()
        .OnComplete({this, [this] { NoSpaceLabel->Object().SetActive(false); }})
        .Start();
}

void InventoryPanel::Grow(const Ref<InventoryMiniCell>& cell) {
    if (!cell) return;
    Tweens::Get().Stop(cell->Rect());
    // The size must be zero at the start, because the tween runs from the current size to the full
    // one.
    cell->Rect().SetSizeDelta({});
    SizeTo(cell->Rect(), defaultCellSize_, 0.5).With(EaseKind::OutCubic).Start();
}

void InventoryPanel::TweenCell(int slot) {
    Grow(OfSlot(slot));
}

void InventoryPanel::TweenCellByUid(int uid) {
    Grow(Find(uid));
}

void InventoryPanel::UpdateCell(int slot) {
    const Shared<GridItem> item = GameRegister::Get<BoardController>().GetItem(slot, false);
    if (const Ref<InventoryMiniCell> cell = OfSlot(slot); cell && item) cell->Init(item);
}

void InventoryPanel::RemoveCell(int ix) {
    // The index counts all cells shown, also those without a slot. One out of range is ignored.
    if (ix < 0 || ix >= static_cast<int>(Cells.size())) return;
    CellsPool->ReturnObject(Cells[static_cast<std::size_t>(ix)]->Object());
    Cells.erase(Cells.begin() + ix);
    UpdateEmptyIcon();
}

// What an order has taken is still seen among the others until it flies.
Ref<InventoryMiniCell> InventoryPanel::OfSlot(int slot) const {
    // Cells without a slot aren't counted: if Ix gives 0, -1 and 1, slot 1 is the third cell.
    for (const Ref<InventoryMiniCell>& cell : Cells)
        if (cell->Ix() != -1 && slot-- == 0) return cell;
    return nullptr;
}

Ref<InventoryMiniCell> InventoryPanel::Find(int uid) const {
    for (const Ref<InventoryMiniCell>& cell : Cells)
        if (cell->Uid() == uid) return cell;
    return nullptr;
}

Vector3 InventoryPanel::GetItemCellPos(int uid) const {
    const Ref<InventoryMiniCell> cell = Find(uid);
    return (cell ? cell->GetTransform() : GetTransform()).Position();
}

Ref<Transform> InventoryPanel::GetTransformFirstCell() const {
    return Cells.empty() ? nullptr : Ref<Transform>(&Cells.front()->GetTransform());
}

}  // namespace hearth
