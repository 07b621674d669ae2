/*
 * Looks through the slots of the merge window for what a lesson needs, and answers with slots or
 * with yes or no. FindWhere is the common search, in slot order, and IsUsable and IsFree narrow it
 * by the state of the item and its cell. For pairs, BoardItems picks the items and SlotsOf turns
 * them into slots. Nothing is kept between calls, so an answer holds for the moment of asking.
 */
#include "story/tutorial/screen/TutorialBoardHelper.h"

#include <algorithm>

#include "board/rules/BoardGridGeometry.h"
#include "board/rules/RechargeService.h"
#include "board/screen/MergeMenu.h"
#include "core/GameRegister.h"
#include "story/tutorial/rules/BoardItems.h"

namespace hearth::TutorialBoardHelper {

namespace {

using Item = Shared<GridItem>;

// Empty slots are left out before the test runs, so a test may read the item without asking
// whether there is one.
template <class Test>
Ref<SlotCell> FindWhere(Test test) {
    for (const Ref<SlotCell>& slot : MergeMenu::Get().SlotCells)
        if (!slot->IsEmpty() && test(*slot, slot->ItemCell()->Item())) return slot;
    return nullptr;
}

bool IsUsable(const SlotCell& slot) {
    if (slot.IsEmpty()) return false;
    const Item item = slot.ItemCell()->Item();
    return !item->isBubble && !item->isHidden && slot.ItemCell()->IsActiveAndEnabled();
}

bool IsFree(const SlotCell& slot) {
    return IsUsable(slot) && !slot.ItemCell()->Item()->isLocked &&
           !GameRegister::Get<RechargeService>().IsUnlocking(slot.ItemCell()->Item()->uid);
}

// A pair with one slot missing becomes an empty pair, so callers need to test the first slot only.
// FindSlot takes a null item, which lets a failed search pass straight through.
SlotPair SlotsOf(const Item& first, const Item& second) {
    const SlotPair slots{FindSlot(first), FindSlot(second)};
    return slots.first && slots.second ? slots : SlotPair();
}

}  // namespace

Ref<SlotCell> FindSlot(const Item& item) {
    return item ? FindWhere([&](const SlotCell&, const Item& other) { return other == item; }) : nullptr;
}

SlotPair FindMergeSlots(std::string_view family, int level) {
    const auto [dragged, target] = BoardItems::FindMergePair(family, level);
    return SlotsOf(dragged, target);
}

SlotPair FindBoosterSlots(const std::vector<std::string>& families) {
    // A booster that has no target, or whose slots aren't both found, is passed over for the next
    // one. The cast is to a reference and throws if FindBoosters yields an item of another kind.
    for (const Item& booster : BoardItems::FindBoosters()) {
        const auto& kind = dynamic_cast<const BoosterItemResource&>(*booster->ItemRes);
        const SlotPair slots = SlotsOf(booster, BoardItems::FindBoosterTarget(kind, families));
        if (slots.first) return slots;
    }
    return {};
}

bool HasUsableItem(std::string_view family, int level) {
    return bool(FindWhere([&](const SlotCell& slot, const Item& item) {
        // IsUsable and not IsFree: an item that is still being unlocked counts here.
        return IsUsable(slot) && !item->isLocked && BoardItems::IsOf(item, family, level);
    }));
}

bool HasBench(std::string_view family, int level) {
    return bool(FindWhere([&](const SlotCell& slot, const Item& item) {
        return IsUsable(slot) && !item->isLocked && item->IsBench() && BoardItems::IsOf(item, family, level);
    }));
}

// What lies in a carton or under a web can't be opened yet.
Ref<SlotCell> FindClosedGenerator() {
    const RechargeService& recharge = GameRegister::Get<RechargeService>();
    return FindWhere([&](const SlotCell&, const Item& item) {
        return item->ItemRes->needUnlock && !item->isHidden && !item->isLocked && !item->isBubble &&
               item->storedItems <= 0 && item->onRechargeTill <= 0 && !recharge.IsUnlocking(item->uid);
    });
}

// A sold item still keeps its cell, but gives way to a new one.
bool HasFreeSlot() {
    const MergeMenu& window = MergeMenu::Get();
    return std::ranges::any_of(window.SlotCells, [&](const Ref<SlotCell>& slot) {
        return slot->IsEmpty() || (slot->ItemCell()->IsHidden && window.SellingItemUid() != -1);
    });
}

// In a spiral around the middle: right, down, left, up, and each second leg a step longer.
Ref<SlotCell> FindNearestItemSlot() {
    // The legs are leg / 2 + 1 cells long: 1, 1, 2, 2 and so on up to 6, 6, 7. That makes 49
    // cells, a square of 7 by 7 around the start.
    constexpr int RowSteps[] = {0, 1, 0, -1}, ColumnSteps[] = {1, 0, -1, 0}, Legs = 13;
    int row = BoardGridGeometry::Rows / 2, column = BoardGridGeometry::Columns / 2;
    for (int leg = 0; leg < Legs; ++leg) {
        for (int step = 0; step < leg / 2 + 1; ++step) {
            const Ref<SlotCell>& slot =
                MergeMenu::Get().SlotCells[static_cast<std::size_t>(row * BoardGridGeometry::Columns + column)];
            // Tested before the step is taken, so the middle cell comes first and the position
            // after the last step isn't read.
            if (IsFree(*slot)) return slot;
            row += RowSteps[leg % 4], column += ColumnSteps[leg % 4];
        }
    }
    return nullptr;
}

}  // namespace hearth::TutorialBoardHelper
