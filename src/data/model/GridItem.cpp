/*
 * Holds the behaviour of one item on a board: what it drops, how it recharges, which boosters it
 * takes and how a bench is filled. Create builds an item and InitFactory gives it its starting
 * stock; AdoptResource later swaps the configuration while keeping a factory's progress. NextDrop
 * and ApplyTierUp only work out a drop, whereas TakeStoredItem and StartRecharge change the state.
 * Times are in seconds, and a bench takes its duration and price from its recipe instead of the
 * resource.
 */
#include "data/model/GridItem.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "core/NumberUtils.h"
#include "core/collections/CollectionUtils.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/ChoiceRewardBoxResource.h"
#include "data/resources/CurrencyItemResource.h"
#include "data/resources/EventBoardsConfig.h"
#include "data/resources/ResourceManager.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "notices/PopupMessage.h"

namespace hearth {

// Reads the id from the resource, which therefore must not be null. Stock and drops are left to
// InitFactory.
GridItem::GridItem(const Shared<const ItemResource>& resource, const GridItemOptions& options)
    : ItemRes(resource),
      itemId(resource->id),
      bubbleResId(options.bubbleResId),
      isLocked(options.isLocked),
      isHidden(options.isHidden),
      isBubble(options.bubbleResId >= 0),
      isAdsRely(options.isAdsRely) {}

Shared<GridItem> GridItem::Create(const Shared<const ItemResource>& resource, const GridItemOptions& options,
                                  const BoostParams& boost) {
    // A generator counts as obtained as soon as it is created, but not while it sits in a bubble.
    if (resource->IsGenerator() && options.bubbleResId == -1 && !resource->Is<CurrencyItemResource>())
        GameRegister::Get<CurrentBoardContext>().IsGeneratorObtained(resource->id, true);
    auto item = MakeShared<GridItem>(resource, options);
    item->InitFactory();
    item->BoostedParams = boost;
    return item;
}

void GridItem::InitFactory() {
    // A bubble counts as a factory whatever is inside it.
    isFactory = ItemRes->IsGenerator() || IsBench() || isBubble;
    if (!ItemRes->guaranteedItems.empty()) {
        guaranteedItems = ItemRes->guaranteedItems;
        // Shuffles the item's own copy, so each item gets its own order and the shared resource
        // stays untouched.
        if (ItemRes->isRandomOrder) CollectionUtils::shuffle(guaranteedItems);
    }
    // What must be unlocked or spawns empty starts with 0, the rest with a full charge.
    storedItems = ItemRes->needUnlock || ItemRes->isEmptyOnSpawn ? 0 : ItemRes->dropsPerRecharge;
    if (IsBench()) {
        // Cleared first, so that the call below leaves exactly benchCapacity empty slots.
        containedItems.clear();
        FitContainedItems();
    }
    if (ItemRes->rechargeTimeSec > 0 && !ItemRes->needUnlock) onRechargeTill = 0;
}

void GridItem::AdoptResource(const Shared<const ItemResource>& resource) {
    ItemRes = resource;
    // An item that was no factory has no progress to keep and is set up from the start, in case
    // the new resource makes it one.
    if (!isFactory) return InitFactory();
    // HasOwnDrops already judges by the new resource. A shuffled order, a bench's products or the
    // contents of a choice box would be lost if they were overwritten here.
    if (!HasOwnDrops()) guaranteedItems = resource->guaranteedItems;
    FitContainedItems();
}

// A configuration may have taken slots away from a bench: its items stay all the same.
void GridItem::FitContainedItems() {
    const std::size_t capacity = static_cast<std::size_t>(std::max(ItemRes->benchCapacity, 0));
    // Gives up empty slots from the back until the size fits: with capacity 2, [A, null, B, null]
    // becomes [A, null, B] and then [A, B].
    while (containedItems.size() > capacity) {
        const auto empty = std::find(containedItems.rbegin(), containedItems.rend(), nullptr);
        // Only items are left, so the bench stays larger than its capacity; going on to the resize
        // would cut them off.
        if (empty == containedItems.rend()) return;
        // The base of a reverse iterator lies one element further on, hence the step before
        // converting.
        containedItems.erase(std::next(empty).base());
    }
    containedItems.resize(capacity);
}

// Whether what it drops differs from item to item, and so has to be stored with it.
bool GridItem::HasOwnDrops() const {
    return ItemRes->isRandomOrder || IsBench() || ItemRes->Is<ChoiceRewardBoxResource>();
}

// Lists the ids put in, then those that come out: the recipe's results during crafting, otherwise
// the products waiting in guaranteedItems.
std::vector<int> GridItem::BenchContents() const {
    std::vector<int> items;
    if (!IsBench()) return items;
    for (const Shared<GridItemStructure>& item : containedItems)
        if (item) items.push_back(item->itemId);
    const auto recipe = IsBenchCrafting() ? RecipeRes() : nullptr;
    for (const GenericAwardStructure& made : recipe ? recipe->resultItems : guaranteedItems)
        items.push_back(made.itemId);
    return items;
}

bool GridItem::IsOpenedChoiceBox() const {
    return !guaranteedItems.empty() && ItemRes->Is<ChoiceRewardBoxResource>();
}

bool GridItem::IsUnlocking() const {
    // Looks only at whether a timer was set, not at whether it has run out, so the answer stays
    // true after the time is over.
    return ItemRes->needUnlock && (storedItems > 0 || onRechargeTill > 0);
}

Shared<const BubbleResource> GridItem::BubbleRes() const {
    if (GameRegister::Get<CurrentBoardContext>().IsMainBoard())
        return GameRegister::Get<ResourceManager>().GetBubble(bubbleResId);
    return GameRegister::Get<EventBoardsConfig>().GetBubble(bubbleResId);
}

Shared<const BenchRecipeResource> GridItem::RecipeRes() const {
    return GameRegister::Get<ResourceManager>().GetBenchRecipe(benchRecipeId);
}

int GridItem::SpeedUpPrice() const {
    if (!IsBench()) return ItemRes->speedUpPrice;
    const auto recipe = RecipeRes();
    return recipe ? recipe->speedUpPrice : 0;
}

int GridItem::StoredItemsTotal() const {
    // Added in 64 bits, since the sum of two ints may not fit into an int.
    return NumberUtils::toInt(std::int64_t(storedItems) + BoostedParams.extraItems);
}

// Only looks ahead: no counter moves, so with a fixed list repeated calls give the same drop.
std::optional<GenericAwardStructure> GridItem::NextDrop() const {
    if (guaranteedItems.empty()) return ItemRes->generatedItems.PickRandom();
    if (IsBench()) return guaranteedItems.front();
    // With a global order all items of this id advance through the list together; otherwise each
    // follows its own count.
    const int position =
        ItemRes->isGlobalOrder ? GameRegister::Get<PlayerProfile>().GetGlobalDropCount(itemId) : droppedCount;
    // The list starts over at its end: 7 drops from a list of 5 lead to index 2. A negative count
    // is raised to 0, as the cast would make it huge.
    return guaranteedItems[static_cast<std::size_t>(std::max(position, 0)) % guaranteedItems.size()];
}

// Leaves the counter alone; BoostParams::UseHigherTier is what uses up a boosted drop.
std::optional<GenericAwardStructure> GridItem::ApplyTierUp(std::optional<GenericAwardStructure> award) const {
    if (!award || award->assetKind != AssetKind::ITEM || BoostedParams.higherTierItems <= 0) return award;
    const ResourceManager& resources = GameRegister::Get<ResourceManager>();
    const Shared<const ItemResource>& item = resources.GetItem(award->itemId);
    if (!item) return award;
    const auto& family = resources.Items().GetFamily(item->family);
    const std::int64_t level = std::int64_t(item->level) + BoostedParams.tierIncrement;
    const auto higher = std::ranges::find(family, level, [](const auto& member) { return member->level; });
    // Level 3 with an increment of 2 looks for level 5 in the same family; if there is none, the
    // family's last member is taken. Only kind and id are set in the new award.
    return GenericAwardStructure{.assetKind = AssetKind::ITEM,
                                 .itemId = (higher == family.end() ? family.back() : *higher)->id};
}

void GridItem::TakeStoredItem() {
    // The regular stock goes first and the booster's extras after it; with neither left nothing
    // changes.
    if (storedItems >= 1)
        --storedItems;
    else if (StoredItemsTotal() != 0)
        --BoostedParams.extraItems;
}

bool GridItem::IsRecharging(std::int64_t now) const {
    if (isHidden || onRechargeTill == 0 || now >= onRechargeTill) return false;
    // An ordinary generator counts as recharging only when its stock, extras included, is used up.
    // Bubbles and benches count whenever their timer runs.
    return (StoredItemsTotal() <= 0 && ItemRes->dropsPerRecharge > 0) || isBubble || IsBench();
}

// The position in the list of recharge times comes from the server or from an older configuration, and the list may
// have become shorter since.
int GridItem::CurrentRechargeDuration() const {
    if (ItemRes->needUnlock) return ItemRes->rechargeTimeSec;
    if (IsBench()) {
        const auto recipe = RecipeRes();
        return recipe ? recipe->craftTimeSec : 0;
    }
    const std::vector<int>& times = ItemRes->rechargeTimeArray;
    if (times.empty()) return 0;
    const int count = static_cast<int>(times.size());
    // StartRecharge has already moved the index on, so the running step is the one before it. An
    // index of 0 means it wrapped around: with {60, 120, 300} the third recharge leaves 0, and 300
    // is the answer.
    const bool isInside = rechargeTimeIx > 0 && rechargeTimeIx <= count;
    return times[static_cast<std::size_t>(isInside ? rechargeTimeIx : count) - 1];
}

void GridItem::StartRecharge(std::int64_t now) {
    const std::vector<int>& times = ItemRes->rechargeTimeArray;
    const int count = static_cast<int>(times.size());
    int step = std::max(rechargeTimeIx, 0);
    // A disposable item goes through its times once; after the last no recharge starts.
    if (times.empty() || (ItemRes->disposable && step >= count)) return;
    if (step >= count) step = 0;
    const int duration = times[static_cast<std::size_t>(step)];
    LogMessage(Format("RechargeStarted {0}:{1}>>>>>> storedItems={2} RechargeTimeSec={3} ix={4}", ItemRes->Key(), uid,
                      storedItems, duration, step));
    onRechargeTill = NumberUtils::toInt(now + duration);
    rechargeTimeIx = step + 1;
    // Wraps around for the next round. A disposable item keeps the full count, which is how the
    // test above recognizes it.
    if (rechargeTimeIx == count && !ItemRes->disposable) rechargeTimeIx = 0;
}

void GridItem::KeepInReach(std::int64_t now, int seconds) {
    // Only ever shortens the wait. The cast can't overflow upwards, as the new value is below the
    // int it replaces.
    if (onRechargeTill > now + seconds) onRechargeTill = static_cast<int>(now + seconds);
}

bool GridItem::IsBoosted() const {
    // The tier increment is left out, because it has no effect without drops to apply it to.
    return BoostedParams.higherTierItems > 0 || BoostedParams.extraItems > 0 || BoostedParams.noEnergyUseItems > 0;
}

int GridItem::GetBoostCounter(BoosterAction action) const {
    switch (action) {
        case BoosterAction::TierUp:
            return BoostedParams.higherTierItems;
        case BoosterAction::AddItem:
            return BoostedParams.extraItems;
        case BoosterAction::Energy:
            return BoostedParams.noEnergyUseItems;
        default:
            return 0;
    }
}

bool GridItem::CanApplyBooster(const BoosterItemResource& booster) const {
    const auto& accepted = ItemRes->applicableBoosters;
    if (isLocked || isHidden || std::ranges::find(accepted, booster.family) == accepted.end()) return false;
    switch (booster.type) {
        case BoosterAction::Split:
            // The effect is the highest level the booster reaches: with 5, levels 2 to 5 can be
            // split, while 1 and 6 are refused. Cloning has the same upper limit but accepts level
            // 1.
            return ItemRes->level >= 2 && booster.effect >= ItemRes->level;
        case BoosterAction::CloneItem:
            return booster.effect >= ItemRes->level;
        default:
            return !HasBoost(booster.type);
    }
}

bool GridItem::TryPutIntoBench(const Shared<GridItem>& item) {
    // These cases are refused without a message. Finished products still in guaranteedItems also
    // block the bench until they are gone.
    if (!IsBench() || isLocked || isHidden || IsBenchCrafting() || !guaranteedItems.empty()) return false;

    const auto fitsSlot = [&](std::size_t slot) {
        if (!ItemRes->definedCraftSlotsFamilies)
            return std::ranges::find(ItemRes->containableItems, item->itemId) != ItemRes->containableItems.end();
        const auto& families = ItemRes->craftSlotsFamily;
        return slot < families.size() && families[slot] == item->ItemRes->family;
    };
    // One single recipe has to need both the new item and everything already inside, so a mixture
    // that leads nowhere can't build up.
    const bool isWanted = std::ranges::any_of(ItemRes->benchRecipes, [&](const auto& recipe) {
        return recipe->Requires(item->itemId) && std::ranges::all_of(containedItems, [&](const auto& contained) {
                   return !contained || recipe->Requires(contained->itemId);
               });
    });
    // Takes the first free slot that suits the item. The bench keeps a record of it; the item
    // itself isn't removed from its cell here.
    for (std::size_t slot = 0; isWanted && slot < containedItems.size(); ++slot) {
        if (containedItems[slot] || !fitsSlot(slot)) continue;
        containedItems[slot] = ToStructure(item);
        return true;
    }

    // With nothing inside, the item itself is named as the problem, otherwise its combination with
    // the contents.
    const bool isEmpty = std::ranges::all_of(containedItems, [](const auto& contained) { return !contained; });
    GameRegister::Get<PopupMessage>().Show(
        LocalizedText::Localize(isEmpty ? "BenchCantContainItemWarning" : "BenchWrongItemForRecipeWarning"));
    return false;
}

int PlaceOf(int uid, const GridCells& cells) {
    // Empty cells are skipped but still counted, so the result is a cell index.
    const auto found = std::ranges::find_if(cells, [uid](const auto& item) { return item && item->uid == uid; });
    return found == cells.end() ? -1 : static_cast<int>(found - cells.begin());
}

}  // namespace hearth
