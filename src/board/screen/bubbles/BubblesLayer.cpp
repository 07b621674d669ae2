/*
 * Keeps one floating cell on the layer for each known bubble of the current board, lent by a pool
 * and given back to it. A new layout returns all the cells and builds them anew from the board
 * context. When the board controller reports a removal, the cell first bursts and goes back to the
 * pool two seconds later. Both paths change cells_, so the delayed one has to look its bubble up
 * again by uid.
 */
#include "board/screen/bubbles/BubblesLayer.h"

#include "board/rules/BoardController.h"
#include "board/screen/ItemDragController.h"
#include "board/screen/bubbles/BubbleFloatingCell.h"
#include "core/GameRegister.h"
#include "core/Wait.h"
#include "core/pools/ObjectPool.h"
#include "data/model/CurrentBoardContext.h"
#include "engine/base/Random.h"
#include "engine/content/ComponentType.h"
#include "engine/ui/CanvasGroup.h"

namespace hearth {

HEARTHFOLD_COMPONENT(BubblesLayer);

void BubblesLayer::OnFirstActive() {
    GameRegister::Get<BoardController>().OnBubbleRemoved.Add(this, &BubblesLayer::DisposeBubble);
    // What is dropped falls through them: they hide cells, but don't keep them.
    ItemDragController& drag = GameRegister::Get<ItemDragController>();
    drag.DragStarted.Add(this, [this](int) { Object().Get<CanvasGroup>()->SetBlocksPointer(false); });
    drag.DragEnded.Add(this, [this](int) { Object().Get<CanvasGroup>()->SetBlocksPointer(true); });
}

void BubblesLayer::UpdateLayout(Callback<void(int)> onSelect) {
    onSelect_ = std::move(onSelect);
    // The exchange empties cells_ before the first cell goes back, so the list doesn't hold cells
    // that the pool already has.
    for (const Ref<BubbleFloatingCell>& cell : std::exchange(cells_, {})) cellsPool->ReturnObject(cell->Object());
    for (const Shared<GridItem>& bubble : GameRegister::Get<CurrentBoardContext>().Bubbles()) {
        if (!bubble || bubble->unknown) continue;
        BubbleFloatingCell& cell = CreateBubbleCell(bubble->uid);
        // Those of another device have no place here yet. They must not hide each other.
        if (!cell.LoadPosition()) cell.GetTransform().SetLocalPosition(Random::Get().InsideUnitCircle() * 300);
    }
}

void BubblesLayer::UpdateView() {
    for (const Ref<BubbleFloatingCell>& cell : cells_) cell->UpdateView();
}

BubbleFloatingCell& BubblesLayer::CreateBubbleCell(int uid) {
    BubbleFloatingCell& cell = cellsPool->Get<BubbleFloatingCell>(true, &Object());
    cell.SetItem(uid, onSelect_);
    cell.GetTransform().SetLocalPosition({});
    cells_.push_back(&cell);
    return cell;
}

Ref<BubbleFloatingCell> BubblesLayer::GetBubbleCell(int uid) const {
    for (const Ref<BubbleFloatingCell>& cell : cells_)
        if (cell->Uid() == uid) return cell;
    return nullptr;
}

void BubblesLayer::DisposeBubble(int uid, bool success) {
    const Ref<BubbleFloatingCell> cell = GetBubbleCell(uid);
    // A bubble that is bursting already is left alone, so that its return to the pool isn't
    // scheduled twice.
    if (!cell || cell->IsDisposed()) return;
    cell->Dispose(success);
    // Only the uid is kept for later: by then UpdateLayout may have returned the cell, and the
    // pool may have lent it to another bubble.
    Wait::ForSeconds(2, {this, [this, uid] {
                             const Ref<BubbleFloatingCell> burst = GetBubbleCell(uid);
                             if (!burst || !burst->IsDisposed()) return;  // the board was shown anew meanwhile
                             cellsPool->ReturnObject(burst->Object());
                             // burst is a copy of the Ref, not a reference into cells_, so it
                             // stays the same while the erase moves the elements.
                             std::erase(cells_, burst);
                         }});
}

}  // namespace hearth
