/*
 * Suggests merges to an idle player. Tick counts the quiet time, collects all possible pairs once
 * per quiet spell, then pulses one pair per cycle. Board events and a running drag call Reset,
 * which drops the idle time and the collected pairs, so a suggestion is not built on an old board.
 * Pairs are kept as uids and matched to cells only when they are shown.
 */
#include "board/screen/MergeHintController.h"

#include <algorithm>

#include "board/rules/BoardController.h"
#include "board/screen/ItemDragController.h"
#include "board/screen/MergeMenu.h"
#include "core/GameRegister.h"
#include "core/random/RandomUtils.h"
#include "data/model/CurrentBoardContext.h"
#include "data/resources/ResourceManager.h"
#include "engine/scene/TransformTweens.h"
#include "protocol/record/OrderRecords.h"

namespace hearth {

namespace {

// A cycle is longer than the pulse of 1.5 seconds, which leaves about 0.7 seconds of rest between
// two pairs.
constexpr float IdleSeconds = 1, CycleSeconds = 2.2f;
constexpr double PulseSeconds = 1.5;

// How many of these items the orders still need besides those in the inventory.
int CountNeeded(CurrentBoardContext& board, int itemId) {
    // An item listed twice by an order counts twice. With 3 asked for and 1 in the inventory the
    // result is 2; it goes below zero when the inventory holds more than enough, which the caller
    // treats like zero.
    int needed = 0;
    for (const QuestTaskStructure& task : board.ActiveTasks())
        needed += static_cast<int>(std::ranges::count(task.requiredItems, itemId));
    for (const Shared<GridItem>& item : board.Inventory())
        if (item && item->itemId == itemId) --needed;
    return needed;
}

}  // namespace

MergeHintController::MergeHintController() {
    BoardController& board = GameRegister::Get<BoardController>();
    // The events carry different arguments, so each gets a small lambda that ignores them and
    // calls this.
    const Action reset{this, &MergeHintController::Reset};
    board.OnDropRejected.Add([reset](int, bool) { reset(); });
    board.OnItemsMerged.Add([reset](int, int, const auto&, bool, int) { reset(); });
    board.OnItemMoved.Add([reset](int, int) { reset(); });
    board.OnCellChanged.Add([reset](int) { reset(); });
    board.OnItemDropped.Add([reset](int, int, const auto&, bool, bool) { reset(); });
}

void MergeHintController::Tick(float deltaTime) {
    // Resets in each frame of the drag, so the wait begins anew when the item is let go.
    if (GameRegister::Get<ItemDragController>().IsDragging) return Reset();
    idle_ += deltaTime;
    if (idle_ < IdleSeconds) return;
    if (!isCollected_) CollectPairs();
    // Reset leaves this at 0, so the first pair appears as soon as the idle second is over.
    untilNext_ -= deltaTime;
    if (untilNext_ > 0) return;
    untilNext_ = CycleSeconds;
    ShowNextPair();
}

void MergeHintController::Reset() {
    isCollected_ = false;
    idle_ = untilNext_ = 0;
    // Must come before shown_ is emptied, because it finds the pulsing cells there.
    StopPulse();
    shown_ = {};
}

bool MergeHintController::IsHinted(const ItemCell& cell) const {
    return std::ranges::any_of(shown_.cells, [&](const Ref<ItemCell>& hinted) { return hinted.Get() == &cell; });
}

void MergeHintController::CollectPairs() {
    isCollected_ = true;
    for (auto& pairs : pairs_) pairs.clear();
    CurrentBoardContext& board = GameRegister::Get<CurrentBoardContext>();
    const ResourceManager& resources = GameRegister::Get<ResourceManager>();
    const int sellingUid = MergeMenu::Get().SellingItemUid();

    std::vector<std::vector<Shared<GridItem>>> groups;  // of one kind each, in the order of their first cells
    for (const Shared<GridItem>& item : board.Grid()) {
        if (!item || item->isHidden || item->uid == sellingUid || item->IsUnlocking() || item->IsOpenedChoiceBox())
            continue;
        const auto group =
            std::ranges::find(groups, item->itemId, [](const auto& items) { return items.front()->itemId; });
        if (group != groups.end())
            group->push_back(item);
        else if (resources.GetItemAbove(*item->ItemRes, 1))
            groups.push_back({item});
    }

    for (std::vector<Shared<GridItem>>& group : groups) {
        if (group.size() < 2) continue;
        int needed = CountNeeded(board, group.front()->itemId);
        // Sets aside as many free items as the orders need, from the back, so that erasing does
        // not shift those still to be visited. Of four free items with 2 needed, the first two
        // remain and make a pair; of three, one remains and makes none.
        for (std::size_t i = group.size(); i-- > 0 && needed > 0;) {
            if (group[i]->isLocked) continue;
            group.erase(group.begin() + static_cast<std::ptrdiff_t>(i));
            --needed;
        }
        // The orders want more than there are, so even webbed ones of this kind are not suggested.
        if (needed > 0) continue;
        // Visits each pair once: three items give (2,0), (2,1) and (1,0).
        for (std::size_t later = group.size(); later-- > 0;)
            for (std::size_t earlier = 0; earlier < later; ++earlier) {
                // Two webbed items cannot be merged with each other; one of them has to be free.
                if (group[later]->isLocked && group[earlier]->isLocked) continue;
                const bool freesOne = group[later]->isLocked || group[earlier]->isLocked;
                const auto kind = freesOne ? MergeHintPairKind::Locked : MergeHintPairKind::Common;
                pairs_[static_cast<std::size_t>(kind)].push_back({group[later]->uid, group[earlier]->uid, {}});
            }
    }
}

void MergeHintController::ShowNextPair() {
    // The lists lie in the order of the enum, so common pairs get their turn only when no pair
    // frees a webbed item.
    const auto list = std::ranges::find_if(pairs_, [](const auto& pairs) { return !pairs.empty(); });
    if (list == pairs_.end()) return;
    StopPulse();
    MergeHintPair next = list->front();
    if (list->size() > 1) {
        std::vector<MergeHintPair> others;
        // Leaves out the pair shown last, compared by uids alone. As no pair is listed twice, at
        // least one other remains to choose from; a single pair is just repeated.
        std::ranges::remove_copy(*list, std::back_inserter(others), shown_);
        next = RandomUtils::randomElement(others);
    }
    shown_ = std::move(next);
    for (const Ref<SlotCell>& slot : MergeMenu::Get().SlotCells) {
        if (slot->IsEmpty() || (slot->Uid() != shown_.firstUid && slot->Uid() != shown_.secondUid)) continue;
        shown_.cells.push_back(slot->ItemCell());
        // Brings the scale back to 1, so the pulse does not start from the middle of another
        // movement.
        slot->ItemCell()->StopMoving();
        PunchScale(slot->ItemCell()->GetTransform(), {0.15f, 0.15f, 0.15f}, PulseSeconds, 3).Start();
    }
}

void MergeHintController::StopPulse() {
    for (const Ref<ItemCell>& cell : shown_.cells)
        if (cell) cell->StopMoving();
    // The uids stay, so that the next choice can still avoid this pair.
    shown_.cells.clear();
}

}  // namespace hearth
