/*
 * Holds the steps from which the operations on the board are built. An operation opens an act,
 * passes it to the steps that make items or pay currency, which add their results to it, and hands
 * it to the sync service when the board is in its final state. Cells, inventory and inbox are
 * shared by all of them through the current board context. Some steps here raise events and others
 * leave that to the caller, which matters when one is exchanged for another.
 */
#include "board/rules/BoardController.h"

#include <algorithm>

#include "board/rules/BoardScreen.h"
#include "board/rules/BoardShop.h"
#include "core/GameRegister.h"
#include "core/random/RandomUtils.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"
#include "data/resources/CurrencyItemResource.h"
#include "data/resources/ResourceManager.h"
#include "data/sync/ProgressSyncService.h"
#include "engine/base/Error.h"
#include "services/rules/analytics/MarketingAnalytics.h"

// What all operations on the board have in common: how items come, go and are recorded.
namespace hearth {

// These services must be registered before the controller is made. The geometry is built from
// board_, so board_ has to stay declared before it.
BoardController::BoardController()
    : board_(GameRegister::Get<CurrentBoardContext>()),
      geometry_(board_),
      profile_(GameRegister::Get<PlayerProfile>()),
      resources_(GameRegister::Get<ResourceManager>()),
      sync_(GameRegister::Get<ProgressSyncService>()),
      clock_(GameRegister::Get<ServerClock>()) {}

BoardController::~BoardController() = default;

// Looked up at each call, so the screen need not exist yet when the controller is made. The same
// holds for the shop.
BoardScreen& BoardController::Screen() const {
    return GameRegister::Get<BoardScreen>();
}

BoardShop& BoardController::Shop() const {
    return GameRegister::Get<BoardShop>();
}

int BoardController::Now() const {
    return static_cast<int>(clock_.Now());
}

BoardController::Item BoardController::GetItem(int ix, bool onBoard) const {
    if (onBoard) return geometry_.At(ix);
    const GridCells& inventory = board_.Inventory();
    // A slot outside the inventory gives null, so callers can pass a number that is out of date
    // and test the answer.
    return ix >= 0 && ix < std::ssize(inventory) ? inventory[static_cast<std::size_t>(ix)] : nullptr;
}

// --- Items come ---

BoardController::Item BoardController::SpawnItem(const ItemKind& kind, int fromIx, int toIx, Act& act, bool isLocked,
                                                 bool isBoosted) {
    const Item item = profile_.AssignUid(GridItem::Create(kind, {.isLocked = isLocked}));
    // The caller sees to it that the cell is free, since nothing is checked here. Listeners are
    // told of a place in the inbox too, with -1 as the target.
    if (toIx == -1)
        board_.Inbox().push_back(item);
    else
        geometry_.Set(toIx, item);
    OnItemDropped.Raise(fromIx, toIx, kind, isBoosted, false);
    act.targetItems.push_back(GridItem::ToStructure(item));
    return item;
}

// False means that nothing has changed, neither the board nor the act, so the caller can simply
// give up. Currency needs no cell and so is never refused.
bool BoardController::DropItem(int fromIx, const GenericAwardStructure& award, Act& act, const DropOptions& options) {
    if (award.assetKind != AssetKind::ITEM) {
        act.balance.push_back(award);
        ApplyCurrencyAward(award, fromIx);
        return true;
    }
    int toIx = geometry_.NearestEmptyCell(fromIx);
    if (toIx == -1 && options.whenFull == WhenFull::Refuse) return false;
    if (toIx == -1 && options.whenFull == WhenFull::Replace) {
        // The source must be emptied before the new item takes its cell, so that listeners hear of
        // its going first.
        ClearCell(fromIx);
        toIx = fromIx;
    }
    // With WhenFull::Inbox toIx can still be -1 here, which SpawnItem takes as the inbox.
    SpawnItem(resources_.GetItem(award.itemId), fromIx, toIx, act, options.isLocked, options.isBoosted);
    return true;
}

void BoardController::ApplyCurrencyAward(const GenericAwardStructure& award, int ix) {
    switch (award.assetKind) {
        case AssetKind::CREDITS:
            profile_.AddCredits(award.count);
            break;
        case AssetKind::STARS:
            profile_.AddStars(award.count);
            MarketingAnalytics::SendEarnVirtualCurrencyEvent("STARS", award.count);
            break;
        case AssetKind::ENERGY:
            profile_.AddEnergy(award.count);
            break;
        case AssetKind::EXPERIENCE:
            profile_.AddExp(award.count);
            break;
        // Other kinds add nothing to the profile, but the event below is raised for them all the
        // same.
        default:
            break;
    }
    OnCurrencyDropped.Raise(award.assetKind, award.count, ix);
}

void BoardController::FreeItem(GridItem& item) {
    // Currency items can count as generators as well, but they are not noted as obtained ones.
    if (item.ItemRes->IsGenerator() && !item.ItemRes->Is<CurrencyItemResource>())
        board_.IsGeneratorObtained(item.itemId, true);
    item.InitFactory();
}

// --- And go ---

void BoardController::RemoveItem(int ix, bool onBoard) {
    // Unlike ClearCell this raises no OnCellChanged; the caller tells listeners in its own way.
    if (onBoard) return geometry_.Set(ix, nullptr);
    At(board_.Inventory(), ix) = nullptr;
    // Later items may move to other slots, so slot numbers taken before this call must not be used
    // after it.
    CloseGaps(board_.Inventory());
}

void BoardController::ClearCell(int ix) {
    geometry_.Set(ix, nullptr);
    OnCellChanged.Raise(ix);
}

// Raises no event. A caller that has to report the move to the inbox must look at the answer.
int BoardController::PlaceOnRandomEmptyCell(const Item& item) {
    const std::vector<int> cells = geometry_.EmptyCells();
    if (cells.empty()) {
        board_.Inbox().push_back(item);
        return -1;
    }
    const int ix = RandomUtils::randomElement(cells);
    geometry_.Set(ix, item);
    return ix;
}

// A recharge that ended somewhere out of sight goes on to its end where the player sees it.
void BoardController::EnsureRechargeAhead(GridItem& item) const {
    // 0 means no recharge and stays 0. With now at 150, an end at 100 becomes 152, while one at
    // 151 is left alone.
    if (item.onRechargeTill > 0 && Now() >= item.onRechargeTill) item.onRechargeTill = Now() + 2;
}

// --- What the server is told ---

void BoardController::Record(Act act) {
    sync_.RecordAction(std::move(act));
}

// Asks for a sync without adding an action.
void BoardController::MarkChanged() {
    sync_.SetNeedsSync();
}

void BoardController::RaiseExtraAction(int ix, MergeActionType action, const Item& item) {
    OnExtraActionRegistered.RaiseAs("OnExtraActionRegistered", ix, action, item);
}

}  // namespace hearth
