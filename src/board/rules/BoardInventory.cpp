/*
 * Moves items between the grid, the inventory and the inbox, and sells further inventory slots.
 * The inventory keeps its length while items come and go, with null for a free slot, whereas the
 * inbox shrinks as items are taken. An item put on the board by MoveFromInventoryByUid also leaves
 * its cell in placedFromInventory_, where ConsumePlacedFromInventory finds it.
 */
#include <algorithm>

#include "board/rules/BoardController.h"
#include "board/rules/BoardScreen.h"
#include "board/rules/BoardShop.h"
#include "board/rules/RechargeService.h"
#include "core/GameRegister.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/ResourceManager.h"
#include "engine/base/Error.h"

// Items wait beside the board: in the inventory, where the player puts them, and in the inbox, where they land when the
// board is full. The inventory's filled slots always come first.
namespace hearth {

void BoardController::MoveToInventory(int ix, int slot) {
    const Item item = geometry_.At(ix);
    GridCells& inventory = board_.Inventory();
    const auto isStorable = [&] {
        // Checked first, so that the notice of a full inventory comes only for an item that could
        // go in.
        if (!item || item->isBubble || GameRegister::Get<RechargeService>().IsUnlocking(item->uid)) return false;
        if (std::ranges::count(inventory, nullptr) > 0) return true;
        Screen().ShowNoSpace();
        return false;
    };
    if (!isStorable()) return OnDropRejected.Raise(ix, false);

    CloseGaps(inventory);
    const std::ptrdiff_t firstFree = std::ranges::find(inventory, nullptr) - inventory.begin();
    // With three items in five slots, slot 4 is cut to 3, and -1 also means 3. The insert makes
    // six slots, and pop_back drops the last, which is free because isStorable found room.
    inventory.insert(inventory.begin() + (slot < 0 ? firstFree : std::min<std::ptrdiff_t>(slot, firstFree)), item);
    inventory.pop_back();
    geometry_.Set(ix, nullptr);
    Screen().ReturnDraggingItem();
    OnCellChanged.Raise(ix);
    OnMovedToInventory.Raise(item->uid);
    Record({.action = MergeActionType::MoveToInventory, .sourceItemUids = {item->uid}});
}

void BoardController::SwapInventorySlots(int a, int b) {
    GridCells& inventory = board_.Inventory();
    std::swap(At(inventory, a), At(inventory, b));
    // Listeners hear of the slots as asked for, before a hole left by an empty one is closed.
    OnInventorySlotsSwapped.Raise(a, b);
    CloseGaps(inventory);
    MarkChanged();
}

bool BoardController::MoveFromInventoryByUid(int uid) {
    GridCells& inventory = board_.Inventory();
    const int slot = PlaceOf(uid, inventory);
    const std::vector<int> cells = geometry_.EmptyCells();
    if (slot == -1 || cells.empty()) return false;
    const Item item = std::exchange(At(inventory, slot), nullptr);
    CloseGaps(inventory);
    geometry_.Set(cells.front(), item);
    placedFromInventory_.push_back(cells.front());
    EnsureRechargeAhead(*item);
    OnMovedFromInventory.Raise(uid);
    Record({.action = MergeActionType::MoveFromInventory, .sourceItemUids = {uid}});
    return true;
}

bool BoardController::ConsumePlacedFromInventory(int ix) {
    const auto found = std::ranges::find(placedFromInventory_, ix);
    if (found == placedFromInventory_.end()) return false;
    // Each positive answer uses up one entry.
    placedFromInventory_.erase(found);
    return true;
}

int BoardController::InventorySlotPrice() const {
    return resources_.GetInventorySlotCost(static_cast<int>(profile_.inventory.size()) + 1);
}

bool BoardController::BuyInventorySlot() {
    const int price = InventorySlotPrice();
    if (price <= 0) return false;
    if (!Shop().SpendCredits(price)) {
        Shop().ShowNotEnough(AssetKind::CREDITS);
        return false;
    }
    profile_.AddInventorySlots();
    Record(
        {.action = MergeActionType::BuyInventorySlot, .balance = {{.assetKind = AssetKind::CREDITS, .count = -price}}});
    return true;
}

int BoardController::TakeFromInbox(int uid) {
    GridCells& inbox = board_.Inbox();
    // Cell 0 is tested by itself, because NearestEmptyCell passes over the cell it starts from.
    const int toIx = geometry_.IsEmpty(0) ? 0 : geometry_.NearestEmptyCell(0);
    // A uid of -1 asks for the last item; an empty inbox then gives 0 - 1 = -1 and ends like an
    // unknown uid.
    const int place = uid == -1 ? static_cast<int>(inbox.size()) - 1 : PlaceOf(uid, inbox);
    if (place == -1 || toIx == -1) return -1;
    const Item item = At(inbox, place);
    inbox.erase(inbox.begin() + place);
    // The recharge counts from now, so time spent in the inbox does not shorten it.
    if (item->ItemRes->rechargeTimeSec > 0 && !item->ItemRes->needUnlock)
        item->onRechargeTill = Now() + item->ItemRes->rechargeTimeSec;
    geometry_.Set(toIx, item);
    Record({.action = MergeActionType::TakeFromInbox, .sourceItemUids = {item->uid}});
    return toIx;
}

}  // namespace hearth
