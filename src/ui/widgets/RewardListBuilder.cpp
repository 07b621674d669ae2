/*
 * Answers questions about items from the tables of ResourceManager and keeps no state of its own.
 * Looking forward, it lists what an item drops; GetSourceItems looks backward and goes through all
 * items to find those that drop the given one. Results are built by linear search, which keeps the
 * first of equal entries and the order.
 */
#include "ui/widgets/RewardListBuilder.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "core/ResourceNameLists.h"
#include "data/resources/CurrencyItemResource.h"
#include "data/resources/ResourceManager.h"

namespace hearth {

namespace {

using Awards = std::vector<GenericAwardStructure>;

// What is drawn by lot, or the fixed sequence.
Awards Drops(const ItemResource& item) {
    // The fixed sequence counts only when the lottery has no entries; the two are never joined.
    return item.generatedItems.Entries().empty() ? item.guaranteedItems : item.generatedItems.Values();
}

bool Holds(const Awards& drops, const std::vector<int>& ids) {
    return std::ranges::any_of(
        drops, [&](const GenericAwardStructure& drop) { return std::ranges::find(ids, drop.itemId) != ids.end(); });
}

bool IsGone(const ItemResource& item) {
    using namespace ResourceNameLists::RewardBoxes;
    // Families that GetSourceItems leaves out.
    return item.family == REWARD_BOX_VALENTINE || item.family == START_REWARD_BOX5 || item.family == START_REWARD_BOX6;
}

}  // namespace

const RewardListBuilder::Items& RewardListBuilder::GetFamilyChain(const ItemResource& item) {
    return GameRegister::Get<ResourceManager>().Items().GetFamily(item.family);
}

bool RewardListBuilder::HasFamilyOrIsReward(const ItemResource& item) {
    // A reward item passes even when its family is empty.
    return item.Is<RewardItemResource>() || !GetFamilyChain(item).empty();
}

std::vector<int> RewardListBuilder::GetProducedItemIds(const ItemResource& item) {
    std::vector<int> ids;
    // A currency item yields nothing here, even if it is a generator.
    if (!item.IsGenerator() || item.Is<CurrencyItemResource>()) return ids;
    const auto add = [&](const Awards& drops) {
        for (const GenericAwardStructure& drop : drops)
            if (std::ranges::find(ids, drop.itemId) == ids.end()) ids.push_back(drop.itemId);
    };
    // Both lists go into the same ids, so something that is in both is listed once.
    add(Drops(item));
    add(item.dropOnDisposed);
    return ids;
}

RewardListBuilder::Items RewardListBuilder::GetSourceItems(const ItemResource& item) {
    const ResourceManager& resources = GameRegister::Get<ResourceManager>();
    std::vector<int> ids{item.id};
    // For level 3 of the family "mug" the search takes the item itself and "mug_1"; a source that
    // drops only "mug_2" isn't found.
    if (item.level > 1)
        if (const Shared<const ItemResource>& first = resources.GetItemByKey(item.family + "_1"))
            ids.push_back(first->id);

    Items sources;
    for (const Shared<const ItemResource>& source : resources.AllItems()) {
        if (IsGone(*source)) continue;
        // All three lists are searched, even the fixed sequence that Drops would pass over.
        if (!Holds(source->generatedItems.Values(), ids) && !Holds(source->guaranteedItems, ids) &&
            !Holds(source->dropOnDisposed, ids))
            continue;
        // Sources with the same icon and name look alike to the player, so only the first of them
        // is kept, though their ids differ.
        const bool isShown = std::ranges::any_of(sources, [&](const Shared<const ItemResource>& other) {
            return other->id == source->id || (other->iconKey == source->iconKey && other->nameKey == source->nameKey);
        });
        if (!isShown) sources.push_back(source);
    }
    return sources;
}

std::vector<GenericAwardStructure> RewardListBuilder::GetPossibleRewards(const GenericAwardStructure& award) {
    const Shared<const ItemResource>& item = GameRegister::Get<ResourceManager>().GetItem(award.itemId);
    Awards rewards;
    if (!item) return rewards;
    for (const GenericAwardStructure& drop : Drops(*item)) {
        const bool isListed = std::ranges::any_of(rewards, [&](const GenericAwardStructure& other) {
            // Items are compared by id, whatever their count: 1 and then 2 of the same item give
            // one entry with count 1. Other kinds are compared by count, so 50 and 100 credits are
            // two entries.
            return other.assetKind == drop.assetKind &&
                   (drop.assetKind == AssetKind::ITEM ? other.itemId == drop.itemId : other.count == drop.count);
        });
        if (!isListed) rewards.push_back(drop);
    }
    return rewards;
}

}  // namespace hearth
