/*
 * Takes items out of generators, benches and boxes, either by a tap or by themselves, and removes
 * a source that has nothing left to give. A drop is chosen first, then placed, and counted only
 * when it has really landed, so a failed drop costs neither stock nor energy. The drop is recorded
 * before the disposal of its source, as two separate acts. Taps and automatic drops share the
 * counting and the disposal but have their own rules for space.
 */
#include <algorithm>

#include "board/rules/BoardController.h"
#include "board/rules/BoardScreen.h"
#include "board/rules/BoardShop.h"
#include "core/GameRegister.h"
#include "core/collections/CollectionUtils.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/ChoiceRewardBoxResource.h"
#include "data/resources/CurrencyItemResource.h"
#include "data/resources/ResourceManager.h"
#include "economy/rules/BuffService.h"
#include "economy/rules/EnergyService.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

// Generators, benches and boxes give what is in them.
namespace hearth {

namespace {

// True when no recharge is running and none is left to come. With two recharge times this needs an
// index of 2 or more; with no times at all it holds from the start. It doesn't look at the stock,
// which callers must check themselves.
bool IsUsedUpWhenEmpty(const GridItem& generator) {
    const ItemResource& kind = *generator.ItemRes;
    return kind.disposable && generator.onRechargeTill <= 0 &&
           generator.rechargeTimeIx >= std::ssize(kind.rechargeTimeArray);
}

}  // namespace

// Checks run from the kind of item over its stock to energy and space, and nothing changes until
// all have passed. The player gets the warning of the first one that fails.
bool BoardController::TapGenerator(int ix) {
    const Item item = geometry_.At(ix);
    if (!item || item->isLocked || item->isHidden || item->isBubble) return false;
    const ItemResource& kind = *item->ItemRes;
    const bool isCurrency = kind.Is<CurrencyItemResource>(), isBench = item->IsBench();
    if (kind.Is<ChoiceRewardBoxResource>()) {
        // Nothing comes out yet. The items follow through OpenChoiceBox once they have been
        // chosen.
        Screen().ShowChoiceBox(item);
        return false;
    }
    // A bench gives only finished things, which wait in guaranteedItems. This also makes sure that
    // there is a first entry to erase further down.
    if (kind.Is<BoosterItemResource>() || (isBench ? item->guaranteedItems.empty() : !kind.IsGenerator())) return false;
    if (item->StoredItemsTotal() <= 0) {
        if (!kind.needUnlock) Screen().ShowWarning("NoChargesWarning", ix);
        return false;
    }
    // Such generators give through AutoDrop, so a tap can only explain why nothing comes.
    if (kind.isAutoDrop) {
        if (geometry_.EmptyNeighbours(ix).empty()) Screen().ShowWarning("NoSpaceBesideWarning", ix);
        return false;
    }

    BoostParams& boosts = item->BoostedParams;
    // Settled before the drop, because UseNoEnergy changes the count on which it depends.
    const bool needsEnergy = kind.useEnergy && !isCurrency && boosts.noEnergyUseItems <= 0 &&
                             !GameRegister::Get<BuffService>().IsBuffActive(BuffKind::SuspendEnergyUse);
    if (needsEnergy && profile_.Energy() <= 0) {
        if (!Shop().TryShowEnergyOffer()) Shop().ShowNotEnough(AssetKind::ENERGY);
        return false;
    }
    // The last thing that a generator gives may take its place, unless something else will.
    const bool isDisposing =
        kind.disposable && item->StoredItemsTotal() == 1 && (isCurrency || IsUsedUpWhenEmpty(*item));
    // On a full board a last drop can still land in the generator's own cell. If dropOnDisposed
    // has entries, these need that cell, so the drop must find another one.
    const bool mayReplace = isDisposing && kind.dropOnDisposed.empty();
    if (!mayReplace && !geometry_.HasEmptyCell()) {
        Screen().ShowWarning("NoSpaceWarning", ix);
        return false;
    }

    const std::optional<GenericAwardStructure> award = item->NextBoostedDrop();
    Act act{.action = MergeActionType::DropFromFactory, .sourceItemUids = {item->uid}};
    // Whether the drop is boosted is read here, before CountDrop uses up one of the boosted items.
    if (!award || !DropItem(ix, *award, act,
                            {.isLocked = kind.isLockedDrop,
                             .isBoosted = boosts.higherTierItems > 0,
                             .whenFull = mayReplace ? WhenFull::Replace : WhenFull::Refuse}))
        return false;
    // Paid only now that something has come out.
    if (needsEnergy) {
        GameRegister::Get<EnergyService>().Spend(1);
        OnEnergySpent.Raise(1);
        act.balance.push_back({.assetKind = AssetKind::ENERGY, .count = -1});
    }
    // Must come before the recharge is looked at, since the stock decides below whether a paused
    // one goes on.
    CountDrop(*item, *award);
    boosts.UseNoEnergy();
    LogMessage(
        Format("Drop {0}:{1}>>>>>> storedItems={2} extraItems={3} noEnergyUseItems={4} isDisposable={5} "
               "onRechargeTill={6}",
               kind.Key(), item->uid, item->storedItems, boosts.extraItems, boosts.noEnergyUseItems, isDisposing,
               item->onRechargeTill));

    if (item->isRechargePaused) {
        if (item->storedItems <= 0) {
            item->isRechargePaused = false;
            // While paused, onRechargeTill holds the seconds already served and not a moment. With
            // a duration of 600 and 200 served, the recharge ends 400 seconds from now.
            item->onRechargeTill = Now() + item->CurrentRechargeDuration() - item->onRechargeTill;
        }
    } else if (item->onRechargeTill <= 0 && !isDisposing) {
        // The recharge begins with the first drop and not when the stock is empty; one that is
        // running is left alone. A generator about to go needs none.
        item->StartRecharge(Now());
    }
    if (isBench) {
        item->guaranteedItems.erase(item->guaranteedItems.begin());
        // Without finished things the bench is free of its recipe.
        if (item->guaranteedItems.empty()) item->benchRecipeId = 0;
        act.action = MergeActionType::DropFromBench;
        // A bench stays on the board, so it is sent as the first target in its new state, with the
        // dropped item after it, and not as a source.
        act.sourceItemUids.clear();
        act.targetItems.insert(act.targetItems.begin(), GridItem::ToStructure(item));
    }
    Record(std::move(act));
    if (isDisposing) DisposeGenerator(ix, item);
    return true;
}

// To be called once for each drop, after it was placed. Only items use up the higher tier boost;
// currency leaves it for the next item.
void BoardController::CountDrop(GridItem& generator, const GenericAwardStructure& award) {
    generator.TakeStoredItem();
    ++generator.droppedCount;
    if (award.assetKind == AssetKind::ITEM) generator.BoostedParams.UseHigherTier();
    if (generator.ItemRes->isGlobalOrder) profile_.CountGlobalDrop(generator.itemId);
}

// The disposal is recorded even if the generator has already lost its cell to its last drop. What
// it leaves behind is then skipped, so that the drop is not overwritten.
void BoardController::DisposeGenerator(int ix, const Item& generator) {
    Act act{.action = MergeActionType::Dispose, .sourceItemUids = {generator->uid}};
    // Its last drop may lie there already.
    if (geometry_.At(ix) == generator) {
        ClearCell(ix);
        const ItemResource& kind = *generator->ItemRes;
        // The first thing left takes the generator's own cell. The others go to the nearest free
        // cells, or into the inbox when there are none.
        for (const GenericAwardStructure& award : kind.dropOnDisposed)
            if (geometry_.IsEmpty(ix))
                SpawnItem(resources_.GetItem(award.itemId), ix, ix, act, kind.isLockedDrop);
            else
                DropItem(ix, award, act, {.isLocked = kind.isLockedDrop});
    }
    Record(std::move(act));
}

// Gives one item to each free neighbouring cell, in random order, while the stock lasts. The
// caller must pass the cell where the generator lies.
void BoardController::AutoDrop(const Item& generator, int ix) {
    std::vector<int> cells = geometry_.EmptyNeighbours(ix);
    CollectionUtils::shuffle(cells);
    Act act{.action = MergeActionType::DropFromFactory, .sourceItemUids = {generator->uid}};
    for (const int cell : cells)
        if (generator->StoredItemsTotal() > 0) DropOntoCell(generator, ix, cell, act);

    bool isDisposing = false;
    // With 4 items and 3 free cells, three land around it and the fourth takes the generator's
    // place. If it leaves things on disposal, the fourth waits until a neighbouring cell is free.
    if (IsUsedUpWhenEmpty(*generator) && generator->StoredItemsTotal() <= 1) {
        if (generator->StoredItemsTotal() == 1 && generator->ItemRes->dropOnDisposed.empty())
            DropOntoCell(generator, ix, ix, act);
        // Asked again after the drop, because DropOntoCell may have given nothing; the generator
        // then stays.
        isDisposing = generator->StoredItemsTotal() <= 0;
    }
    // Nothing came out and nothing goes, so there is neither a recharge to start nor an act to
    // record.
    if (act.targetItems.empty() && !isDisposing) return;

    LogMessage(Format("AutoDrop {0}:{1}>>>>>> droppedCount={2} storedItems={3} isDisposable={4} onRechargeTill={5}",
                      generator->ItemRes->Key(), generator->uid, act.targetItems.size(), generator->storedItems,
                      isDisposing, generator->onRechargeTill));
    if (!isDisposing && generator->onRechargeTill <= 0) generator->StartRecharge(Now());
    // Without items there is only the disposal to tell.
    if (!act.targetItems.empty()) Record(std::move(act));
    if (isDisposing) DisposeGenerator(ix, generator);
}

// Without an award, or when its id names no item, nothing is placed and nothing is counted, so the
// stock stays as it was.
void BoardController::DropOntoCell(const Item& generator, int ix, int toIx, Act& act) {
    const std::optional<GenericAwardStructure> award = generator->NextBoostedDrop();
    const ItemKind kind = award ? resources_.GetItem(award->itemId) : nullptr;
    if (!kind) return;
    SpawnItem(kind, ix, toIx, act, generator->ItemRes->isLockedDrop, generator->BoostedParams.higherTierItems > 0);
    CountDrop(*generator, *award);
}

void BoardController::OpenChoiceBox(int ix, const std::vector<int>& chosenItemIds) {
    const Item box = geometry_.At(ix);
    if (!box || !box->ItemRes->Is<ChoiceRewardBoxResource>()) return;
    Act act{.action = MergeActionType::DropFromFactory, .sourceItemUids = {box->uid}};
    // The box leaves first, so that its cell can serve as the last free one. The local pointer
    // keeps the box for the records below.
    ClearCell(ix);
    for (const int id : chosenItemIds) {
        const ItemKind kind = resources_.GetItem(id);
        int toIx = geometry_.NearestEmptyCell(ix);
        // With one free cell elsewhere and three chosen items, the first goes there, the second
        // takes the place of the box, and the third goes to the inbox.
        if (toIx == -1 && geometry_.IsEmpty(ix)) toIx = ix;
        if (kind) SpawnItem(kind, ix, toIx, act);
    }
    Record(std::move(act));
    Record({.action = MergeActionType::Dispose, .sourceItemUids = {box->uid}});
    // Listeners get the box under the action of a split, while the server was told of a drop and a
    // disposal.
    RaiseExtraAction(ix, MergeActionType::SplitByBooster, box);
}

}  // namespace hearth
