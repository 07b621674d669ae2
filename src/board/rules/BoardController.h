#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "board/rules/BoardGridGeometry.h"
#include "data/model/GridItem.h"
#include "engine/base/Event.h"
#include "engine/base/Vector.h"
#include "protocol/record/SyncRecords.h"

namespace hearth {

class BoardScreen;
class BoardShop;
struct BubbleResource;
class CurrentBoardContext;
class PlayerProfile;
class ProgressSyncService;
class ResourceManager;
class ServerClock;

// The rules of the merge board. Whatever the player does with an item is one call here: it looks whether it may be
// done, changes the board that the player is on, tells everybody who listens, and records the change for the server.
// What can't be done changes nothing.
//
// Cells have the numbers of BoardGridGeometry; the inventory's slots count from 0. Where an operation takes both,
// `onBoard` tells which is meant. -1 as the place of an item is the inbox, where items wait that found no free cell.
//
// What can be done has a file for each subject: BoardMerging, BoardGenerators, BoardBoosters, BoardBubbles,
// BoardInventory and BoardSelling.cpp.
class BoardController {
public:
    using Item = Shared<GridItem>;
    using ItemKind = Shared<const ItemResource>;

    BoardController();
    ~BoardController();

    // What has happened. Listeners are called inside the operation, after the board has changed. One that fails does
    // not stop the operation.

    Event<int, bool> OnDropRejected;                             // from where; from the inventory: it stays there
    Event<int, int> OnItemMoved;                                 // from, to: two items may have changed places
    Event<int, int, int> OnDroppedFromInventory;                 // slot, cell, uid of the item that took the slot or -1
    Event<int, int, const ItemKind&, bool, int> OnItemsMerged;   // from, to, result, from the inventory, event points
    Event<int> OnCellChanged;                                    // its item was changed or is gone, without a way to go
    Event<const std::vector<int>&> OnCellsRevealed;              // uids; after a merge also when there are none
    Event<int, int, const ItemKind&, bool, bool> OnItemDropped;  // from, to, kind, by a booster higher, grade up
    Event<AssetKind, int, int> OnCurrencyDropped;                // kind, count, from
    Event<int> OnMovedToInventory;                               // uid
    Event<int> OnMovedFromInventory;                             // uid: by a tap
    Event<int, int> OnInventorySlotsSwapped;
    Event<int> OnEnergySpent;
    Event<int, bool, bool> OnDropTargetHover;                          // cell, it would merge, it would boost
    Event<int, MergeActionType, const Item&> OnExtraActionRegistered;  // what made an item known, or used it up
    Event<int, Vector3, const Item&> OnBubbleSpawned;                  // from, where it floats, the bubble
    Event<int, const Item&> OnBubbleReleased;                          // uid of the bubble, what came out of it
    Event<int, bool> OnBubbleRemoved;                                  // uid, redeemed
    Event<int, int> OnItemPutOnBench;                                  // from, the bench
    Event<int, int, BoosterAction, bool> OnBoosterApplied;             // from, its target, kind, from the board

    // A tutorial can forbid to merge an item, or also to put it on a bench; then it only changes its place.
    enum class Ban { None, Merge, MergeAndBench };
    Callback<Ban(const GridItem&)> BannedByTutorial;
    // What a running event gives for a merge. Asked once for each.
    Callback<int()> EventPointsForMerge;

    // Dropping an item on a cell: it merges, boosts, goes into a bench, moves, or changes places. -1 is beside the
    // board.
    void DropOnCell(int fromIx, bool onBoard, int toIx);
    // The same question while the item still hangs over the cell. Answers with OnDropTargetHover.
    void CheckDropTarget(int fromIx, bool onBoard, int toIx);
    bool CanMerge(const GridItem* item) const;
    // None when they don't match, or when there is nothing higher.
    ItemKind GetMergeResult(const GridItem& a, const GridItem& b) const;

    // Generators, benches with something to take, and boxes. Answers whether something came out.
    bool TapGenerator(int ix);
    // Lets a generator that needs no tap fill the free cells around it.
    void AutoDrop(const Item& generator, int ix);
    void OpenChoiceBox(int ix, const std::vector<int>& chosenItemIds);

    // Takes an ingredient out of a bench that isn't working. The item is made of what the bench contains.
    bool TakeFromBench(int benchIx, const Item& item);

    // Into the slot, where others move up, or with -1 into the first free one.
    void MoveToInventory(int ix, int slot);
    void SwapInventorySlots(int a, int b);
    // To the first free cell. False when there is none.
    bool MoveFromInventoryByUid(int uid);
    // Whether the item of this cell came from the inventory since the last question.
    bool ConsumePlacedFromInventory(int ix);
    int InventorySlotPrice() const;  // of the next one; not above 0 when there is none
    // Answers whether it was bought.
    bool BuyInventorySlot();
    // The newest item, or the one with this uid. Answers its cell, -1 when the board is full or nothing waits.
    int TakeFromInbox(int uid = -1);

    void SellAt(int ix);
    void UnlockAt(int ix);
    // Ends a recharge, a craft or the opening of a chest.
    void SpeedUpWithCredits(int ix, int price);
    void SpeedUpByAd(int ix, Action onSuccess);  // the same for watching a video

    // A bubble of this kind rises from the cell.
    Item CreateBubble(int ix, const ItemKind& content, const BubbleResource& bubble, bool isAdsRely);
    // The bubble is gone, and leaves an item of this key unless that is empty. `isRedeemed` when the player wanted it
    // so.
    void ReleaseBubble(int uid, std::string_view replacementKey, bool isRedeemed);
    // What is in it becomes the player's. It has been paid for.
    void RedeemBubble(Item bubble);

    Item GetItem(int ix, bool onBoard) const;
    const BoardGridGeometry& Geometry() const { return geometry_; }

private:
    // The action that is being done. What it makes and pays is added on the way.
    using Act = MergeActionStructure;

    // Merging and boosting are the same for an item of the board and of the inventory.
    enum class Attempt { Done, Refused, Nothing };
    Attempt TryUseOn(int fromIx, bool onBoard, int toIx);
    bool DropGridItem(int fromIx, int toIx);
    bool DropInventoryItem(int slot, int toIx);
    void Merge(int fromIx, bool onBoard, int toIx, const ItemKind& result);
    void RevealAround(int ix, std::vector<int>& revealedUids);

    bool ApplyBooster(int boosterIx, bool onBoard, int targetIx);
    void StartFittingCraft(const Item& bench);

    void CountDrop(GridItem& generator, const GenericAwardStructure& award);
    void DropOntoCell(const Item& generator, int ix, int toIx, Act& act);
    void DisposeGenerator(int ix, const Item& generator);

    // Items come into the game, each with a new uid, and are added to what the act has made.
    Item SpawnItem(const ItemKind& kind, int fromIx, int toIx, Act& act, bool isLocked = false, bool isBoosted = false);
    // An item lands on the nearest free cell, anything else is paid at once. When no cell is free, the item may take
    // the place of the one from which it comes, or wait in the inbox; else the answer is false.
    enum class WhenFull { Refuse, Replace, Inbox };
    struct DropOptions {
        bool isLocked = false, isBoosted = false;
        WhenFull whenFull = WhenFull::Inbox;
    };
    bool DropItem(int fromIx, const GenericAwardStructure& award, Act& act, const DropOptions& options);
    void ApplyCurrencyAward(const GenericAwardStructure& award, int ix);
    // A webbed or hidden item becomes a usable one.
    void FreeItem(GridItem& item);

    void RemoveItem(int ix, bool onBoard);
    void ClearCell(int ix);
    int PlaceOnRandomEmptyCell(const Item& item);  // or in the inbox: -1
    void EnsureRechargeAhead(GridItem& item) const;

    void Record(Act act);
    // For what is no action but changes the board all the same.
    void MarkChanged();
    void RaiseExtraAction(int ix, MergeActionType action, const Item& item);

    BoardScreen& Screen() const;
    BoardShop& Shop() const;
    int Now() const;  // server time

    CurrentBoardContext& board_;
    BoardGridGeometry geometry_;
    PlayerProfile& profile_;
    ResourceManager& resources_;
    ProgressSyncService& sync_;
    ServerClock& clock_;
    std::vector<int> placedFromInventory_;
};

}  // namespace hearth
