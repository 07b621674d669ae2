#pragma once

#include <string_view>
#include <vector>

#include "board/rules/BoardController.h"
#include "engine/scene/Transform.h"

namespace hearth {

class ItemCell;
class MergeMenu;
class SlotCell;

// Shows and sounds what the rules of the board tell: items that merge, fly out of generators, slide to their places,
// burst out of their cartons. The board has already changed by then, so a cell is hidden while a copy of it is on its
// way there. Every copy that is made here, or taken from the finger, goes back to the window's pool at its end.
class BoardItemAnimator {
public:
    BoardItemAnimator();

    // A hop through the air, once and not too fast: 0.9 s. `onSlam` comes a little earlier, when the thing seems to
    // touch the ground. It lies there at `scale`.
    void Fly(RectTransform& thing, Vector3 to, Action onArrive, Action onSlam = nullptr, float scale = 1);
    // The same for the icon of an item, to the inbox; nothing happens for an unknown one.
    void FlyItemIcon(int itemId, Vector3 from, Vector3 to, Action onArrive = nullptr);
    // Brings a copy of what lies in the slot there, or the one that is given. It flies, or else slides fast. For an
    // empty slot it has arrived at once.
    void FlyToSlot(SlotCell& slot, Vector3 from, Ref<RectTransform> copy, Action onArrive = nullptr,
                   Action onSlam = nullptr, bool isFlight = true);
    // What was in a bubble comes down to its cell, or to the inbox.
    void FlyBubbleContent(int uid, const Shared<GridItem>& item);

    void Punch(Transform& thing);
    // A wave that runs through all items around this one.
    void RippleFromCell(int ix);
    // A copy of the cell over a slot, in another picture: that of this name with the item's level, if there is one.
    Ref<RectTransform> CreateStyledCopy(const ItemCell& cell, std::string_view spritePrefix, int slotIx);

    Event<> EventPointsArrived;  // at the cell of the event for which merges count

private:
    using ItemKind = BoardController::ItemKind;

    void OnDropRejected(int ix, bool isFromInventory);
    void OnItemMoved(int fromIx, int toIx);
    void OnItemsMerged(int fromIx, int toIx, const ItemKind& result, bool isFromInventory, int eventPoints);
    void OnDroppedFromInventory(int slot, int ix, int swappedUid);
    void OnCellsRevealed(const std::vector<int>& uids);
    void OnItemDropped(int fromIx, int toIx, const ItemKind& kind, bool isBoosted, bool isGradeUp);
    void OnCurrencyDropped(AssetKind kind, int count, int ix);
    void OnMovedToInventory(int uid);
    void OnMovedFromInventory(int uid);
    void OnInventorySlotsSwapped(int a, int b);
    void OnEnergySpent(int amount);
    void OnBubbleSpawned(int ix, Vector3 target, const Shared<GridItem>& bubble);
    void OnItemPutOnBench(int fromIx, int benchIx);
    void OnBoosterApplied(int boosterIx, int targetIx, BoosterAction action, bool isFromBoard);

    void RefreshCell(int ix);
    void Reveal(const Ref<SlotCell>& slot);
    void PullTogether(SlotCell& slot, Ref<RectTransform> dragged);
    void ShowMerged(SlotCell& slot);
    void FlyToInbox(int fromIx);
    void FlyIcon(const Ref<Sprite>& sprite, float size, Vector3 from, Vector3 to, Action onArrive, float scale = 1);
    void FlyEventPoints(const SlotCell& slot, int points);
    void Slide(RectTransform& thing, Vector3 to, Action onArrive);

    MergeMenu& Window() const;
    float InboxScale() const;  // of what lies there, as against the board
    SlotCell& Slot(int ix) const;
    ItemCell& Cell(int ix) const;
    Ref<RectTransform> TakeDragged() const;
};

}  // namespace hearth
