#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "data/model/BoostParams.h"
#include "data/resources/BoosterItemResource.h"
#include "data/resources/ItemResource.h"
#include "engine/base/Ref.h"
#include "engine/record/Shared.h"
#include "protocol/record/GridRecords.h"

namespace hearth {

class GridItem;
struct BubbleResource;

// Cells of a board, slots of the inventory, an inbox or bubbles: an empty cell is none.
using GridCells = std::vector<Shared<GridItem>>;

struct GridItemOptions {
    bool isLocked = false;
    int bubbleResId = -1;  // 0 or more for an item in a bubble
    bool isHidden = false;
    bool isAdsRely = false;
};

// One item that the player has: on a board, in the inventory, in the inbox or in a bubble. It knows its kind, the state
// that makes it differ from others of its kind, and the rules that follow from these two alone. Times are server time
// in seconds. How it is stored and sent is in GridItemRecord.cpp.
class GridItem {
public:
    GridItem(const Shared<const ItemResource>& resource, const GridItemOptions& options);

    // As it comes into the game, without a uid. A generator that the player never had before on the main board is noted
    // in the profile.
    static Shared<GridItem> Create(const Shared<const ItemResource>& resource, const GridItemOptions& options = {},
                                   const BoostParams& boost = {});
    // None for none. A kind of item that the configuration doesn't know lies there as a closed box, until one knows it;
    // a bubble with such an item waits unseen.
    static Shared<GridItem> FromStructure(const Shared<GridItemStructure>& record);
    // A BubbleItemStructure when it is an item in a bubble. None for none.
    static Shared<GridItemStructure> ToStructure(const Shared<GridItem>& item);

    // All cells in their places.
    static GridCells FromStructures(const GridItems& records);
    static GridCells FromStructures(const BubbleItems& records);
    static GridItems ToStructures(const GridCells& cells);
    static BubbleItems ToBubbleStructures(const GridCells& bubbles);

    // Fills it as a new one of its kind: done at its making, and once more when it is revealed.
    void InitFactory();

    // What it is.

    bool IsBench() const { return ItemRes->IsBench(); }
    bool IsBenchCrafting() const { return benchRecipeId > 0 && onRechargeTill > 0; }
    bool IsBenchCrafted() const { return IsBench() && !guaranteedItems.empty() && storedItems > 0; }
    // What lies in a bench, is ready there or being made. All of it goes with the bench.
    std::vector<int> BenchContents() const;
    bool IsOpenedChoiceBox() const;
    bool IsUnlocking() const;  // a chest that is being opened, or is open and not empty yet
    Shared<const BubbleResource> BubbleRes() const;
    Shared<const BenchRecipeResource> RecipeRes() const;
    int SpeedUpPrice() const;
    Ref<Sprite> IconSprite() const;

    // Drops.

    int StoredItemsTotal() const;
    // What the next tap gives, with what a booster adds to it. None only for something that drops nothing.
    std::optional<GenericAwardStructure> NextBoostedDrop() const { return ApplyTierUp(NextDrop()); }
    std::optional<GenericAwardStructure> NextDrop() const;
    void TakeStoredItem();

    // Recharging.

    bool IsRecharging(std::int64_t now) const;
    int CurrentRechargeDuration() const;  // in seconds, of the recharge, craft or unlocking that runs
    // Starts the next recharge of its kind's list. Nothing happens when there is none left.
    void StartRecharge(std::int64_t now);
    // The clock may have been ahead for a while, and the end of what lasts `seconds` would be months away.
    void KeepInReach(std::int64_t now, int seconds);

    // Boosters.

    bool IsBoosted() const;
    int GetBoostCounter(BoosterAction action) const;
    bool HasBoost(BoosterAction action) const { return GetBoostCounter(action) > 0; }
    bool CanApplyBooster(const BoosterItemResource& booster) const;

    // Puts a copy of the item's state into the first slot that takes it. When none does, the player is told why.
    bool TryPutIntoBench(const Shared<GridItem>& item);

    // Goes on as the same item of a new configuration.
    void AdoptResource(const Shared<const ItemResource>& resource);

    int uid = 0;
    Shared<const ItemResource> ItemRes;
    Shared<const GridItemStructure> unknown;  // of a kind that no configuration knows: to be sent back as it came
    int itemId = 0;
    int bubbleResId = -1;
    bool isLocked = false, isHidden = false, isBubble = false, isAdsRely = false;
    bool isSelling = false;  // the player can still take the sale back

    bool isFactory = false;  // it has the state of a generator or a bench
    int storedItems = 0;
    int droppedCount = 0;
    int rechargeTimeIx = 0;  // the next step of its kind's recharge times
    int onRechargeTill = 0;  // the end of a recharge, a craft, an unlocking or a bubble's life; else 0
    bool isRechargePaused = false;
    // In order: what this generator drops, what the bench has made, what the box offers.
    std::vector<GenericAwardStructure> guaranteedItems;
    BoostParams BoostedParams;

    int benchRecipeId = 0;     // 0 for none
    GridItems containedItems;  // of a bench, one for each slot

private:
    static Shared<GridItem> OfUnknownKind(const GridItemStructure& record);
    std::optional<GenericAwardStructure> ApplyTierUp(std::optional<GenericAwardStructure> award) const;
    bool HasOwnDrops() const;
    void FitContainedItems();
    static Shared<BubbleItemStructure> ToBubbleStructure(const GridItem& item);
    void Fill(GridItemStructure& record) const;
    Shared<FactoryParamsStructure> ToFactoryParams() const;
};

// Where an item lies.
struct GridItemHolder {
    Shared<GridItem> Item;
    bool IsOnBoard = false;  // else in the inventory
};

// In which cell it lies now; -1 when it is gone.
int PlaceOf(int uid, const GridCells& cells);

}  // namespace hearth
