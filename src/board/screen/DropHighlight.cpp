/*
 * Guides the eye while an item is dragged, driven by events from the drag controller and the board
 * rules. Picking an item up may dim the cells it is no good for, and each change of hovered slot
 * swaps one looping effect over the target. Both live in members, the dimmed cells and the effect,
 * so that the end of a drag undoes just what was done. A new drag clears both first as well.
 */
#include "board/screen/DropHighlight.h"

#include <utility>

#include "board/rules/BoardController.h"
#include "board/screen/ItemDragController.h"
#include "board/screen/MergeMenu.h"
#include "core/GameRegister.h"
#include "data/model/CurrentBoardContext.h"
#include "data/resources/ChoiceRewardBoxResource.h"
#include "data/resources/ResourceManager.h"
#include "engine/scene/Transform.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GraphicTweens.h"
#include "ui/helpers/GuiConfigsInfo.h"

namespace hearth {

namespace {

constexpr float FadedAlpha = 0.2f;
constexpr double FadeSeconds = 0.4;

Shared<GridItem> FindItem(int uid) {
    CurrentBoardContext& board = GameRegister::Get<CurrentBoardContext>();
    // Items are dragged from the inventory too, so both lists are searched. A uid in neither gives
    // null, and then nothing is dimmed.
    for (const GridCells* const cells : {&board.Grid(), &board.Inventory()})
        for (const Shared<GridItem>& item : *cells)
            if (item && item->uid == uid) return item;
    return nullptr;
}

void Fade(CanvasGroup& cell, float alpha) {
    // A fade from the last drag may still be running on this cell and would pull the alpha the
    // other way.
    Tweens::Get().Stop(cell);
    FadeTo(cell, alpha, FadeSeconds).Start();
}

}  // namespace

DropHighlight::DropHighlight() {
    GameRegister::Get<BoardController>().OnDropTargetHover.Add(this, &DropHighlight::OnDropTargetHover);
    ItemDragController& drag = GameRegister::Get<ItemDragController>();
    drag.DragStarted.Add(this, &DropHighlight::OnDragStarted);
    drag.DragEnded.Add([this](int) {
        ClearTarget();
        ClearFade();
    });
}

void DropHighlight::OnDropTargetHover(int ix, bool canMerge, bool canBoost) {
    ClearTarget();
    // This must come before the cast below, which would turn -1 into a huge index.
    if (ix < 0 || (!canMerge && !canBoost)) return;
    const SlotCell& slot = *MergeMenu::Get().SlotCells.at(static_cast<std::size_t>(ix));
    target_ = GuiConfigsInfo::Instance().Vfx.Spawn(canMerge ? "SlamLoop" : "BoostTargetShine",
                                                   slot.GetTransform().Position(), *slot.Object().Parent());
}

void DropHighlight::ClearTarget() {
    if (target_) target_->Get<PooledObject>()->Return();
    target_ = nullptr;
}

void DropHighlight::OnDragStarted(int uid) {
    ClearTarget();
    ClearFade();
    const Shared<GridItem> item = FindItem(uid);
    if (!item) return;
    const ItemResource& kind = *item->ItemRes;
    // False at the top of a line, where two equal items have nothing to become.
    const bool hasNext = bool(GameRegister::Get<ResourceManager>().GetItemAbove(kind, 1));
    if (const auto* const booster = dynamic_cast<const BoosterItemResource*>(&kind))
        FadeCells(*item, [&](const GridItem& other) {
            return other.CanApplyBooster(*booster) || (hasNext && other.itemId == item->itemId);
        });
    else if (kind.Is<ChoiceRewardBoxResource>())
        // Only its equals that it can't merge with: the player would try.
        FadeCells(*item, [&](const GridItem& other) {
            // The test is turned round for boxes: unlike items stay bright. An equal box fades if
            // there is no next level, or if either of the two already has guaranteed items.
            const bool isAlike = other.ItemRes->family == kind.family && other.ItemRes->level == kind.level;
            return !isAlike || (hasNext && item->guaranteedItems.empty() && other.guaranteedItems.empty());
        });
}

template <class Test>
void DropHighlight::FadeCells(const GridItem& dragged, Test isOfUse) {
    for (const Ref<SlotCell>& slot : MergeMenu::Get().SlotCells) {
        if (slot->IsEmpty()) continue;
        const Ref<ItemCell> cell = slot->ItemCell();
        const GridItem& item = *cell->Item();
        // Compared by address, not by kind, so an equal item elsewhere on the board is still
        // tested.
        if (&item == &dragged || item.isHidden || isOfUse(item)) continue;
        Fade(*cell->CanvasGroup, FadedAlpha);
        fadedCells_.push_back(cell);
    }
}

void DropHighlight::ClearFade() {
    for (const Ref<ItemCell>& cell : std::exchange(fadedCells_, {})) Fade(*cell->CanvasGroup, 1);
}

}  // namespace hearth
