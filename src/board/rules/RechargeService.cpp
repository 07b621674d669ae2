/*
 * Moves everything on the board that has an end time forward, once per tick: bubbles first, then
 * the opening chest, then generators and benches. An item's state lies in onRechargeTill, the
 * server time of its end, and storedItems, what it can give now. Finishing clears the first and
 * fills the second. Generators that drop by themselves are tried when they fill up, and again
 * after events on the board that may have made a drop possible.
 */
#include "board/rules/RechargeService.h"

#include <algorithm>

#include "board/rules/BoardController.h"
#include "board/rules/BoardScreen.h"
#include "board/rules/BubbleService.h"
#include "core/GameRegister.h"
#include "core/Wait.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/ServerClock.h"
#include "data/resources/BenchRecipeResource.h"
#include "data/sync/ProgressSyncService.h"

namespace hearth {

RechargeService::RechargeService()
    : controller_(GameRegister::Get<BoardController>()),
      board_(GameRegister::Get<CurrentBoardContext>()),
      sync_(GameRegister::Get<ProgressSyncService>()),
      clock_(GameRegister::Get<ServerClock>()) {}

void RechargeService::Init() {
    // A second call must not subscribe the handlers again, or each event would be handled twice.
    if (std::exchange(isListening_, true)) return;
    BoardScreen& screen = GameRegister::Get<BoardScreen>();
    screen.OnShown.Add(this, &RechargeService::CheckAutoDrops);
    screen.OnItemUndoSell.Add(this, &RechargeService::CheckAutoDrops);
    screen.DragEnded.Add(this, &RechargeService::OnDragEnded);
    controller_.OnItemPutOnBench.Add(this, [this](int, int) { CheckAutoDrops(); });
    // The pieces must have come to rest before new ones fly between them.
    controller_.OnItemMoved.Add(this, [this](int, int) { CheckAutoDropsSoon(); });
    controller_.OnItemsMerged.Add(this, [this](int, int, const auto&, bool, int) { CheckAutoDropsSoon(); });
    controller_.OnCellChanged.Add(this, [this](int) { CheckAutoDropsSoon(); });
    controller_.OnDropRejected.Add(this, [this](int, bool) { CheckAutoDropsSoon(); });
    controller_.OnBubbleReleased.Add(this, [this](int, const auto&) { CheckAutoDropsSoon(); });
}

void RechargeService::Tick(float) {
    // The end times are server times, so without a synced clock nothing may be judged as finished.
    if (!clock_.IsSynced()) return;
    GameRegister::Get<BubbleService>().ExpireBubbles();
    UpdateUnlock();
    UpdateTimers();
}

// --- Chests ---

void RechargeService::UpdateUnlock() {
    // After a start nobody has told which one is opening.
    if (!IsUnlockRunning())
        for (const Shared<GridItem>& item : board_.Grid())
            if (item && !item->isBubble && item->storedItems <= 0 && item->onRechargeTill > 0 &&
                item->ItemRes->needUnlock) {
                // A running time on a chest without stored items marks it as the one being opened,
                // so the search takes up where the last run stopped.
                unlockingUid_ = item->uid;
                break;
            }
    if (!IsUnlockRunning()) return;
    // Where the server's state has come instead, it may be closed again.
    if (const Shared<GridItem> item = Find(unlockingUid_); item && item->onRechargeTill > 0) {
        item->KeepInReach(clock_.Now(), item->ItemRes->rechargeTimeSec);
        if (clock_.Now() < item->onRechargeTill) return;
        item->onRechargeTill = 0;
        // From here on the chest holds drops, so neither the search above nor StartUnlock takes it
        // again.
        item->storedItems = item->ItemRes->dropsPerRecharge;
    }
    // Reached when the chest has opened, and also when it has left the grid or has no running time
    // any more. Freeing the place lets another chest start.
    unlockingUid_ = -1;
}

// Ignored while another chest is opening, when the uid isn't on the grid, or when the item already
// holds drops.
void RechargeService::StartUnlock(int uid) {
    const Shared<GridItem> item = Find(uid);
    if (IsUnlockRunning() || !item || item->storedItems > 0) return;
    unlockingUid_ = uid;
    // Started at 1000 with a rechargeTimeSec of 600, the chest opens at 1600.
    item->onRechargeTill = static_cast<int>(clock_.Now() + item->ItemRes->rechargeTimeSec);
    sync_.SetNeedsSync();
}

Shared<GridItem> RechargeService::GetUnlockingItem() const {
    return IsUnlockRunning() ? Find(unlockingUid_) : nullptr;
}

// Searches just the grid, so an item in the inbox gives null, like an unknown uid.
Shared<GridItem> RechargeService::Find(int uid) const {
    for (const Shared<GridItem>& item : board_.Grid())
        if (item && item->uid == uid) return item;
    return nullptr;
}

// --- Generators and benches ---

void RechargeService::UpdateTimers() {
    const GridCells& grid = board_.Grid();
    for (std::size_t ix = 0; ix < grid.size(); ++ix) {
        // By value: a generator may give up its cell here.
        const GridItem* const looked = grid[ix].get();
        // Chests are left to UpdateUnlock; here they would start to fill without being opened.
        if (!looked || looked->isLocked || looked->isBubble || looked->ItemRes->needUnlock) continue;
        // Stocked and with no time running, there is nothing to wait for.
        if (looked->storedItems > 0 && looked->onRechargeTill <= 0) continue;
        const Shared<GridItem> item = grid[ix];
        if (item->IsBench())
            UpdateBench(item);
        else
            UpdateGenerator(item, static_cast<int>(ix));
    }
}

void RechargeService::UpdateBench(const Shared<GridItem>& bench) {
    const std::int64_t now = clock_.Now();
    const auto recipe = bench->RecipeRes();
    if (!recipe || bench->onRechargeTill <= 0) return;
    bench->KeepInReach(now, recipe->craftTimeSec);
    // The end itself still counts as waiting: with an end of 100, the bench finishes at 101.
    if (bench->onRechargeTill >= now) return;
    bench->onRechargeTill = 0;
    bench->guaranteedItems = recipe->resultItems;
    bench->storedItems = static_cast<int>(recipe->resultItems.size());
    // Recorded last, so that the structure sent along already shows the results and the cleared
    // time.
    sync_.RecordAction({.action = MergeActionType::CraftFinished, .targetItems = {GridItem::ToStructure(bench)}});
}

void RechargeService::UpdateGenerator(const Shared<GridItem>& generator, int ix) {
    if (generator->isRechargePaused) return;
    const std::int64_t now = clock_.Now();
    const ItemResource& kind = *generator->ItemRes;
    if (generator->onRechargeTill <= 0) {
        // A new recharge waits until the stock is used up.
        if (generator->storedItems == 0) generator->StartRecharge(now);
        return;
    }
    const std::vector<int>& times = kind.rechargeTimeArray;
    // The longest of the times serves as the bound. The test for an empty list is needed because
    // the maximum of an empty range is undefined.
    if (!times.empty()) generator->KeepInReach(now, std::ranges::max(times));
    if (now < generator->onRechargeTill) return;
    // The end time stays as it is, so the next tick tries again, and the generator isn't filled
    // while it is in the player's hand or an answer is awaited.
    if (kind.isAutoDrop &&
        (BoardScreen::IsAwaitingServer() || generator->uid == GameRegister::Get<BoardScreen>().DraggedItemUid()))
        return;
    generator->onRechargeTill = 0;
    // A disposable generator keeps what it had: with 5 drops per recharge and 2 left it holds 7,
    // while others are set to 5.
    generator->storedItems = kind.dropsPerRecharge + (kind.disposable ? generator->storedItems : 0);
    TryAutoDrop(generator, ix);
}

// --- Generators that need no tap ---

void RechargeService::TryAutoDrop(const Shared<GridItem>& generator, int ix) {
    if (!generator->ItemRes->isAutoDrop || generator->isLocked || generator->isHidden ||
        generator->StoredItemsTotal() <= 0)
        return;
    const BoardScreen& screen = GameRegister::Get<BoardScreen>();
    // An item whose sale is pending or that is being dragged must not drop. It keeps its stock for
    // a later check.
    if (screen.IsActive() && screen.PendingSaleCell() != ix && screen.DraggedItemUid() != generator->uid)
        controller_.AutoDrop(generator, ix);
}

void RechargeService::CheckAutoDrops() {
    const GridCells& grid = board_.Grid();
    for (std::size_t ix = 0; ix < grid.size(); ++ix)
        if (const Shared<GridItem> item = grid[ix]) TryAutoDrop(item, static_cast<int>(ix));
}

void RechargeService::CheckAutoDropsSoon() {
    Wait::ForSeconds(1, {this, &RechargeService::CheckAutoDrops});
}

// What was ready while it was dragged drops a moment after it was put down.
void RechargeService::OnDragEnded(int uid) {
    const Shared<GridItem> item = uid >= 0 ? Find(uid) : nullptr;
    // With an end of 100 and a release at 130, the end moves to 131, so a tick from then on fills
    // it.
    if (item && item->ItemRes->isAutoDrop && item->onRechargeTill != 0 && clock_.Now() >= item->onRechargeTill)
        item->onRechargeTill = static_cast<int>(clock_.Now() + 1);
}

}  // namespace hearth
