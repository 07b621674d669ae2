/*
 * Turns one row of the configuration into a kind of item and answers questions about it.
 * Construction needs the row alone; the texts that name other items wait for Initialise, which
 * ItemTable calls once its lookups are filled. Top prizes and bubble prices are worked out at each
 * call from what GameRegister holds at that moment.
 */
#include "data/resources/ItemResource.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "core/NumberUtils.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/BoosterItemResource.h"
#include "data/resources/ChoiceRewardBoxResource.h"
#include "data/resources/CurrencyItemResource.h"
#include "data/resources/ItemTable.h"
#include "data/resources/ResourceManager.h"
#include "engine/base/Text.h"

namespace hearth {

ItemResource::ItemResource(ItemConfigRecord row) : ItemConfigRecord(std::move(row)) {
    // The row's list is moved out here, so from now on the ids are to be read from benchRecipeIds.
    benchRecipeIds = std::move(ItemConfigRecord::benchRecipes);
    // A negative capacity would become a huge size, so it is raised to 0 slots first.
    craftSlotsFamily.resize(static_cast<std::size_t>(std::max(benchCapacity, 0)));
    key = family + "_" + std::to_string(level);
}

Shared<ItemResource> ItemResource::FromConfigRecord(ItemConfigRecord row) {
    // The class is read before the row is moved. Plain leaves the switch and gets the base class.
    switch (row.Class()) {
        case ItemClass::Gift:
            return MakeShared<RewardItemResource>(std::move(row));
        case ItemClass::ChoiceBox:
            return MakeShared<ChoiceRewardBoxResource>(std::move(row));
        case ItemClass::Currency:
            return MakeShared<CurrencyItemResource>(std::move(row));
        case ItemClass::Booster:
            return MakeShared<BoosterItemResource>(std::move(row));
        case ItemClass::Plain:
            break;
    }
    return MakeShared<ItemResource>(std::move(row));
}

void ItemResource::Initialise(const ItemTable& items) {
    rechargeTimeSec = NumberUtils::wholeProduct(rechargeTimeMin, 60);
    generatedItems = items.ParseWeightedList(generatedItemsStr);
    guaranteedItems = items.ParseItemList(guaranteedItemsStr);
    dropOnMerged = items.ParseItemList(dropOnMergedStr);
    dropOnDisposed = items.ParseItemList(dropOnDisposedStr);
    // The other lists are assigned anew, but this one is appended to, so it counts on Initialise
    // running once for an item.
    if (!applicableBoostersStr.empty())
        for (const std::string_view booster : Split(applicableBoostersStr, ','))
            applicableBoosters.emplace_back(Trim(booster));
}

bool ItemResource::IsGenerator() const {
    return !guaranteedItems.empty() || !ProbabilisticValueUtils::IsEmpty(generatedItems);
}

bool ItemResource::IsTopPrize() const {
    return (Is<CurrencyItemResource>() || Is<RewardItemResource>()) &&
           !GameRegister::Get<ResourceManager>().GetItemAbove(*this, 1);
}

int ItemResource::BubblePrice() const {
    if (GameRegister::Get<PlayerProfile>().IsNonPayer()) return bubblePrice;
    return NumberUtils::wholeProduct(GameRegister::Get<ResourceManager>().BubblePriceMultiplier, bubblePrice);
}

}  // namespace hearth
