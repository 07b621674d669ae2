// Items on their way to the local store and the server, and back.

#include "core/GameRegister.h"
#include "data/model/GridItem.h"
#include "data/resources/ChoiceRewardBoxResource.h"
#include "data/resources/ResourceManager.h"

namespace hearth {

Shared<GridItem> GridItem::OfUnknownKind(const GridItemStructure& record) {
    const auto* const bubble = dynamic_cast<const BubbleItemStructure*>(&record);
    // An older game kept bubbles in the cells of the board. They go away.
    if (record.itemId <= 0 || (!bubble && (record.flags & GridItemStructure::Bubble))) return nullptr;
    const auto kind = MakeShared<ItemResource>(ItemConfigRecord{.id = record.itemId, .iconKey = "CartonBox"});
    // bubbleResId stays at -1 here even for a bubble, which is why ToStructure also looks at the
    // type of `unknown`.
    auto item = MakeShared<GridItem>(kind, GridItemOptions{.isLocked = true, .isHidden = true});
    item->uid = record.uid;
    // The copy must have the derived type: copied as a GridItemStructure it would lose its
    // bubbleResId, and the casts in ToStructure and ToBubbleStructure would no longer find a
    // bubble.
    if (bubble)
        item->unknown = MakeShared<const BubbleItemStructure>(*bubble);
    else
        item->unknown = MakeShared<const GridItemStructure>(record);
    return item;
}

Shared<GridItem> GridItem::FromStructure(const Shared<GridItemStructure>& record) {
    if (!record) return nullptr;
    const Shared<const ItemResource>& resource = GameRegister::Get<ResourceManager>().GetItem(record->itemId);
    if (!resource) return OfUnknownKind(*record);

    const auto has = [&](GridItemStructure::Flag flag) { return (record->flags & flag) != 0; };
    const auto* bubble = dynamic_cast<const BubbleItemStructure*>(record.get());
    auto item = MakeShared<GridItem>(resource, GridItemOptions{.isLocked = has(GridItemStructure::Locked),
                                                               .bubbleResId = bubble ? bubble->bubbleResId : -1,
                                                               .isHidden = has(GridItemStructure::Hidden),
                                                               .isAdsRely = has(GridItemStructure::AdsRely)});
    item->uid = record->uid;
    // The state of a new item comes first and the saved one goes over it. In the other order the
    // fresh state would wipe out the player's. A record without factoryParams simply keeps the
    // fresh one.
    item->InitFactory();
    item->isBubble = has(GridItemStructure::Bubble);

    if (!record->factoryParams) return item;
    const FactoryParamsStructure& state = *record->factoryParams;
    item->isFactory = true;
    item->droppedCount = state.dropCount;
    item->onRechargeTill = state.onRechargeTill;
    item->storedItems = state.storedItems;
    item->rechargeTimeIx = state.rechargeTimeIx;
    item->isRechargePaused = state.onRechargeAndPaused;
    // These go in by position, so their order has to be that of the members of BoostParams.
    item->BoostedParams = {state.higherTierItems, state.tierIncrement, state.noEnergyUseItems, state.extraItems};
    // An empty list leaves what InitFactory has put there. Otherwise the saved ids replace it in
    // their order: 12, 15 become two awards, first for item 12, then for item 15.
    if (!state.items.empty()) {
        item->guaranteedItems.clear();
        for (const int id : state.items) item->guaranteedItems.push_back({.assetKind = AssetKind::ITEM, .itemId = id});
    }
    if (state.benchParams) {
        item->benchRecipeId = state.benchParams->recipeId;
        item->containedItems = state.benchParams->items;
        // The saved list has the length it had when it was stored, so it is fitted only after it
        // has been copied in.
        item->FitContainedItems();
    }
    return item;
}

Shared<GridItemStructure> GridItem::ToStructure(const Shared<GridItem>& item) {
    if (!item) return nullptr;
    if (item->bubbleResId >= 0 || dynamic_cast<const BubbleItemStructure*>(item->unknown.get()))
        return ToBubbleStructure(*item);
    // A fresh copy of the kept record goes out, so whoever gets it can't change the one that the
    // item holds.
    if (item->unknown) return MakeShared<GridItemStructure>(*item->unknown);
    auto record = MakeShared<GridItemStructure>();
    item->Fill(*record);
    return record;
}

Shared<BubbleItemStructure> GridItem::ToBubbleStructure(const GridItem& item) {
    if (const auto* const kept = dynamic_cast<const BubbleItemStructure*>(item.unknown.get()))
        return MakeShared<BubbleItemStructure>(*kept);
    auto record = MakeShared<BubbleItemStructure>();
    item.Fill(*record);
    // An item outside a bubble writes -1 here, which FromStructure reads back as no bubble.
    record->bubbleResId = static_cast<std::int16_t>(item.bubbleResId);
    return record;
}

void GridItem::Fill(GridItemStructure& record) const {
    record.uid = uid;
    record.itemId = itemId;
    // One bit for each state. FromStructure tests the same four, so a new flag has to be added in
    // both places.
    record.flags = static_cast<std::int8_t>(
        (isLocked ? GridItemStructure::Locked : 0) | (isHidden ? GridItemStructure::Hidden : 0) |
        (isBubble ? GridItemStructure::Bubble : 0) | (isAdsRely ? GridItemStructure::AdsRely : 0));
    record.factoryParams = ToFactoryParams();
}

Shared<FactoryParamsStructure> GridItem::ToFactoryParams() const {
    // Null tells FromStructure that there is nothing to restore. A choice box is written even when
    // isFactory is false, so that its state is kept too.
    if (!isFactory && !ItemRes->Is<ChoiceRewardBoxResource>()) return nullptr;
    auto state = MakeShared<FactoryParamsStructure>();
    state->dropCount = droppedCount;
    state->onRechargeTill = onRechargeTill;
    state->storedItems = storedItems;
    state->rechargeTimeIx = rechargeTimeIx;
    state->onRechargeAndPaused = isRechargePaused;
    state->noEnergyUseItems = BoostedParams.noEnergyUseItems;
    state->higherTierItems = BoostedParams.higherTierItems;
    state->tierIncrement = BoostedParams.tierIncrement;
    state->extraItems = BoostedParams.extraItems;
    // Only the ids are stored. For an item without drops of its own the list stays empty, and
    // reading it back keeps what InitFactory gives.
    if (HasOwnDrops())
        for (const GenericAwardStructure& award : guaranteedItems) state->items.push_back(award.itemId);
    if (IsBench()) {
        state->benchParams = MakeShared<BenchParamsStructure>();
        state->benchParams->recipeId = benchRecipeId;
        state->benchParams->items = containedItems;
    }
    return state;
}

namespace {

// One body for both kinds of list. A missing record still adds an empty cell, because the index is
// the place on the board: a record, none, a record gives three cells with the middle one empty.
template <class Records>
GridCells ToCells(const Records& records) {
    GridCells cells;
    cells.reserve(records.size());
    for (const auto& record : records) cells.push_back(GridItem::FromStructure(record));
    return cells;
}

}  // namespace

GridCells GridItem::FromStructures(const GridItems& records) {
    return ToCells(records);
}
GridCells GridItem::FromStructures(const BubbleItems& records) {
    return ToCells(records);
}

GridItems GridItem::ToStructures(const GridCells& cells) {
    GridItems records;
    records.reserve(cells.size());
    for (const Shared<GridItem>& item : cells) records.push_back(ToStructure(item));
    return records;
}

BubbleItems GridItem::ToBubbleStructures(const GridCells& bubbles) {
    BubbleItems records;
    records.reserve(bubbles.size());
    // ToBubbleStructure takes a reference, so the check for none, which ToStructure makes itself,
    // has to be made here.
    for (const Shared<GridItem>& item : bubbles) records.push_back(item ? ToBubbleStructure(*item) : nullptr);
    return records;
}

}  // namespace hearth
