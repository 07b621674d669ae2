/*
 * Decides what becomes of a drop and carries it out. DropOnCell sends it by its source to
 * DropGridItem or DropInventoryItem, and both first ask TryUseOn for a merge or a boost. Done and
 * Refused end the drop there, and only Nothing lets it go on to a bench, a move or an exchange.
 * Merge puts one new item in place of two, and when the target was locked, RevealAround opens the
 * hidden cells next to it.
 */
#include <algorithm>

#include "board/rules/BoardController.h"
#include "board/rules/BoardScreen.h"
#include "board/rules/BubbleService.h"
#include "board/rules/RechargeService.h"
#include "core/GameRegister.h"
#include "core/NumberUtils.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/ResourceManager.h"

// An item is dropped on a cell.
namespace hearth {

namespace {

bool IsChestWithContent(const GridItem& item) {
    return item.ItemRes->needUnlock && item.storedItems > 0;
}

// The part of its stock that the new generator gets from those that became it.
int CarriedStock(const GridItem& a, const GridItem& b, const ItemResource& result) {
    // Both items are of one level, so twice the maximum of a stands for both. 4 and 6 of 10 each,
    // with a new maximum of 20, give 10 * 20 / 20 = 10; fractions are dropped. The maximum of a
    // must be above 0, which Merge checks beforehand.
    const std::int64_t stock = std::int64_t(a.storedItems) + b.storedItems;
    return NumberUtils::toInt(stock * result.maxStoredItems / (2 * std::int64_t(a.ItemRes->maxStoredItems)));
}

}  // namespace

void BoardController::DropOnCell(int fromIx, bool onBoard, int toIx) {
    if (!BoardGridGeometry::IsCell(toIx) || !(onBoard ? DropGridItem(fromIx, toIx) : DropInventoryItem(fromIx, toIx)))
        OnDropRejected.Raise(fromIx, !onBoard);
}

bool BoardController::DropGridItem(int fromIx, int toIx) {
    const Item item = geometry_.At(fromIx), target = geometry_.At(toIx);
    // The item may have gone while it was under the finger.
    if (!item || fromIx == toIx) return false;
    const Attempt attempt = TryUseOn(fromIx, true, toIx);
    // Refused must not fall through, or a forbidden merge would end as an exchange of places.
    if (attempt != Attempt::Nothing) return attempt == Attempt::Done;

    const bool isBench = target && target->IsBench();
    // Under such a ban the bench takes nothing in, and the drop goes on to the exchange of cells
    // below.
    const bool isKeptOut =
        isBench && (BannedByTutorial(*target) == Ban::MergeAndBench || BannedByTutorial(*item) == Ban::MergeAndBench);
    // The cell is emptied only after the bench has accepted the item; otherwise the item stays
    // where it was.
    if (!isKeptOut && isBench && target->TryPutIntoBench(item)) {
        geometry_.Set(fromIx, nullptr);
        Record({.action = MergeActionType::PutOnBench,
                .targetItems = {GridItem::ToStructure(target), GridItem::ToStructure(item)}});
        OnItemPutOnBench.Raise(fromIx, toIx);
        StartFittingCraft(target);
        return true;
    }
    if (!isKeptOut && target && (isBench || target->isLocked || target->isHidden)) return false;

    geometry_.Set(fromIx, target);
    geometry_.Set(toIx, item);
    OnItemMoved.Raise(fromIx, toIx);
    MarkChanged();
    return true;
}

bool BoardController::DropInventoryItem(int slot, int toIx) {
    const Item item = GetItem(slot, false), target = geometry_.At(toIx);
    if (!item) return false;
    const Attempt attempt = TryUseOn(slot, false, toIx);
    if (attempt != Attempt::Nothing) return attempt == Attempt::Done;
    // The target would go into the inventory, so one that must stay on the board stops the drop.
    if (target && (target->isLocked || target->isBubble || target->isHidden ||
                   GameRegister::Get<RechargeService>().IsUnlocking(target->uid)))
        return false;

    // An empty target cell leaves a hole here, which CloseGaps removes.
    board_.Inventory()[static_cast<std::size_t>(slot)] = target;
    geometry_.Set(toIx, item);
    CloseGaps(board_.Inventory());
    EnsureRechargeAhead(*item);
    OnDroppedFromInventory.Raise(slot, toIx, target ? target->uid : -1);
    MarkChanged();
    return true;
}

// The caller must have made sure that the item exists; just the target is tested for null.
BoardController::Attempt BoardController::TryUseOn(int fromIx, bool onBoard, int toIx) {
    const Item item = GetItem(fromIx, onBoard), target = geometry_.At(toIx);
    if (!target) return Attempt::Nothing;
    const auto refuse = [&](const char* warning) {
        Screen().ShowWarning(warning, toIx);
        return Attempt::Refused;
    };

    // Merging is tried before boosting, so two equal boosters merge instead of one being applied
    // to the other.
    if (CanMerge(item.get()) && CanMerge(target.get())) {
        const ItemKind result = GetMergeResult(*item, *target);
        const RechargeService& recharge = GameRegister::Get<RechargeService>();
        if (result) {
            if (item->IsOpenedChoiceBox() || target->IsOpenedChoiceBox()) return Attempt::Refused;
            if (recharge.IsUnlocking(item->uid) || recharge.IsUnlocking(target->uid))
                return refuse("TooltipChestOpenProgressInfo");
            if (IsChestWithContent(*item) || IsChestWithContent(*target)) return Attempt::Refused;
            Merge(fromIx, onBoard, toIx, result);
            return Attempt::Done;
        }
        // Equal items without a result have nothing above them to become. They get a warning here,
        // as Nothing would let them change places.
        if (item->ItemRes->family == target->ItemRes->family && item->ItemRes->level == target->ItemRes->level)
            return refuse("TooltipItemsForbiddenMergeInfo");
    }

    const auto* const booster = dynamic_cast<const BoosterItemResource*>(item->ItemRes.get());
    if (!booster) return Attempt::Nothing;
    // Asked before CanApplyBooster, so that a target which has this boost gets a warning and not
    // an exchange of places.
    if (target->HasBoost(booster->type)) return refuse("TooltipGeneratorApplyInfo");
    if (!target->CanApplyBooster(*booster)) return Attempt::Nothing;
    return ApplyBooster(fromIx, onBoard, toIx) ? Attempt::Done : Attempt::Refused;
}

void BoardController::CheckDropTarget(int fromIx, bool onBoard, int toIx) {
    const Item item = GetItem(fromIx, onBoard), target = geometry_.At(toIx);
    bool canMerge = false, canBoost = false;
    if (item && target && item != target) {
        canMerge = CanMerge(item.get()) && CanMerge(target.get()) && GetMergeResult(*item, *target) &&
                   !item->IsUnlocking() && !target->IsUnlocking() && !item->IsOpenedChoiceBox() &&
                   !target->IsOpenedChoiceBox();
        const auto* const booster = dynamic_cast<const BoosterItemResource*>(item->ItemRes.get());
        // Boosting gives way to merging, in the same order as in TryUseOn, but here nothing is
        // changed.
        canBoost = !canMerge && booster && target->CanApplyBooster(*booster);
    }
    OnDropTargetHover.Raise(toIx, canMerge, canBoost);
}

// Locked items pass: a merge onto one is what sets off the reveal in Merge.
bool BoardController::CanMerge(const GridItem* item) const {
    return item && !item->isBubble && !item->isHidden && !item->IsBench() && BannedByTutorial(*item) == Ban::None;
}

BoardController::ItemKind BoardController::GetMergeResult(const GridItem& a, const GridItem& b) const {
    if (a.ItemRes->family != b.ItemRes->family || a.ItemRes->level != b.ItemRes->level) return nullptr;
    return resources_.GetItemAbove(*a.ItemRes, 1);
}

void BoardController::Merge(int fromIx, bool onBoard, int toIx, const ItemKind& result) {
    // Both are held to the end: their stock, boosts and lock are still read after the cells have
    // let go of them.
    const Item source = GetItem(fromIx, onBoard), target = geometry_.At(toIx);
    // One act gathers the merge with its points, bubble and drops, and is recorded when all of
    // them are known.
    Act act{.action = MergeActionType::Merge, .sourceItemUids = {source->uid, target->uid}};
    RemoveItem(fromIx, onBoard);
    const Item merged = profile_.AssignUid(
        GridItem::Create(result, {}, BoostParams::Merge(source->BoostedParams, target->BoostedParams)));
    // Two parts that become a generator have no stock to hand on.
    if (result->noRefillOnMerge && source->ItemRes->maxStoredItems > 0)
        merged->storedItems = CarriedStock(*source, *target, *result);
    geometry_.Set(toIx, merged);
    act.targetItems.push_back(GridItem::ToStructure(merged));

    const int points = EventPointsForMerge();
    if (points > 0) act.balance.push_back({.assetKind = AssetKind::EVENT_CURRENCY, .count = points});
    OnItemsMerged.Raise(fromIx, toIx, result, !onBoard, points);
    if (const Item bubble = GameRegister::Get<BubbleService>().TrySpawnBubble(toIx, result))
        act.bubble = std::dynamic_pointer_cast<BubbleItemStructure>(GridItem::ToStructure(bubble));
    for (const GenericAwardStructure& award : result->dropOnMerged)
        DropItem(toIx, award, act, {.isLocked = result->isLockedDrop});

    std::vector<int> revealed;
    if (target->isLocked) RevealAround(toIx, revealed);
    OnCellsRevealed.Raise(revealed);
    Record(std::move(act));
    if (!revealed.empty()) Record({.action = MergeActionType::Reveal, .sourceItemUids = revealed});
}

// Goes on through items that are free at once, and stops at webbed ones.
void BoardController::RevealAround(int ix, std::vector<int>& revealedUids) {
    // The list is fixed before going deeper. From cell 0, with 7, 1 and 8 hidden and unlocked, 7
    // leads to 8 and 8 to 1, so 1 is no longer hidden when its turn comes.
    for (const int cell : geometry_.HiddenNeighbours(ix)) {
        const Item item = geometry_.At(cell);
        if (!item->isHidden) continue;  // reached from another side meanwhile
        // Cleared before going deeper, or two neighbours would call each other without end.
        item->isHidden = false;
        if (!item->isLocked) FreeItem(*item);
        revealedUids.push_back(item->uid);
        RaiseExtraAction(cell, MergeActionType::Reveal, item);
        if (!item->isLocked) RevealAround(cell, revealedUids);
    }
}

}  // namespace hearth
