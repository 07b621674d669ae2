/*
 * Uses up a booster on a target item, starts a craft once a bench holds what a recipe needs, and
 * gives an ingredient back from a bench. Each operation checks first, then changes the items, and
 * records last, so that the structures sent to the server show the state after the change. A
 * refusal comes before the first change.
 */
#include <algorithm>

#include "board/rules/BoardController.h"
#include "data/resources/BenchRecipeResource.h"
#include "data/resources/ResourceManager.h"

// Boosters change the item on which they are dropped; benches make something of what is put into them.
namespace hearth {

// False when it can do nothing here.
bool BoardController::ApplyBooster(int boosterIx, bool onBoard, int targetIx) {
    // The caller must make sure that both items exist and that the first is a booster: the cast
    // below throws for another kind. These local pointers keep both items alive after they have
    // left the board.
    const Item booster = GetItem(boosterIx, onBoard), target = geometry_.At(targetIx);
    const auto& kind = dynamic_cast<const BoosterItemResource&>(*booster->ItemRes);
    BoostParams& boosts = target->BoostedParams;
    Act act;
    switch (kind.type) {
        case BoosterAction::Split: {
            const ItemKind lower = resources_.GetItemAbove(*target->ItemRes, -1);
            // Nothing has been touched yet, so the booster is kept when there is no lower item.
            if (!lower) return false;
            act.action = MergeActionType::SplitByBooster;
            ClearCell(targetIx);
            RemoveItem(boosterIx, onBoard);
            SpawnItem(lower, targetIx, targetIx, act);
            // One item becomes three: one in its own cell and two in the nearest free ones. The
            // cell is looked up anew for each, as the one before has taken a place; -1 sends the
            // item to the inbox.
            for (int i = 0; i < 2; ++i) SpawnItem(lower, targetIx, geometry_.NearestEmptyCell(targetIx), act);
            break;
        }
        case BoosterAction::CloneItem:
            act.action = MergeActionType::CloneByBooster;
            // The booster goes first, so that the cell it leaves on the board can take the clone.
            RemoveItem(boosterIx, onBoard);
            SpawnItem(target->ItemRes, targetIx, geometry_.NearestEmptyCell(targetIx), act);
            break;
        case BoosterAction::TierUp:
            act.action = MergeActionType::IncreaseDropTierByBooster;
            // Boosts are set and not added, so a second booster of the same kind replaces what was
            // left of the first.
            boosts.tierIncrement = kind.effect;
            boosts.higherTierItems = 5;
            break;
        case BoosterAction::AddItem:
            act.action = MergeActionType::AddCapacityByBooster;
            boosts.extraItems = kind.effect;
            break;
        case BoosterAction::Energy:
            act.action = MergeActionType::FreeDropsByBooster;
            boosts.noEnergyUseItems = kind.effect;
            break;
    }
    const bool isUsedUp = kind.type == BoosterAction::Split || kind.type == BoosterAction::CloneItem;
    if (isUsedUp) {
        act.sourceItemUids = {target->uid, booster->uid};
    } else {
        act.sourceItemUids = {booster->uid};
        // The target stays and is sent with its new boosts. In the other branch SpawnItem has
        // already filled targetItems, and assigning here would lose that.
        act.targetItems = {GridItem::ToStructure(target)};
        RemoveItem(boosterIx, onBoard);
    }
    OnBoosterApplied.Raise(boosterIx, targetIx, kind.type, onBoard);
    // Copied because the act is moved away on the next line.
    const MergeActionType action = act.action;
    Record(std::move(act));
    if (isUsedUp) RaiseExtraAction(targetIx, action, target);
    return true;
}

void BoardController::StartFittingCraft(const Item& bench) {
    const auto isContained = [&](const GenericAwardStructure& required) {
        return std::ranges::any_of(bench->containedItems,
                                   [&](const auto& item) { return item && item->itemId == required.itemId; });
    };
    // The first recipe in the list that fits wins, so their order matters. When none fits, the
    // bench stays as it was.
    for (const auto& recipe : bench->ItemRes->benchRecipes) {
        if (!std::ranges::all_of(recipe->requireItems, isContained)) continue;
        bench->benchRecipeId = recipe->id;
        bench->onRechargeTill = Now() + recipe->craftTimeSec;
        // Everything in the bench is used up, also what the recipe did not ask for. The slots
        // stay, empty.
        std::ranges::fill(bench->containedItems, nullptr);
        return Record({.action = MergeActionType::StartCraft, .targetItems = {GridItem::ToStructure(bench)}});
    }
}

bool BoardController::TakeFromBench(int benchIx, const Item& item) {
    const Item bench = geometry_.At(benchIx);
    const int toIx = geometry_.NearestEmptyCell(benchIx);
    if (!bench || !item || toIx == -1) return false;
    const auto slot = std::ranges::find_if(bench->containedItems,
                                           [&](const auto& content) { return content && content->uid == item->uid; });
    if (slot == bench->containedItems.end()) return false;
    // The item already exists and keeps its uid, so it does not go through SpawnItem, which would
    // give it a new one.
    geometry_.Set(toIx, item);
    OnItemDropped.Raise(benchIx, toIx, item->ItemRes, false, false);
    *slot = nullptr;
    Record({.action = MergeActionType::TakeFromBench,
            .targetItems = {GridItem::ToStructure(bench), GridItem::ToStructure(item)}});
    return true;
}

}  // namespace hearth
