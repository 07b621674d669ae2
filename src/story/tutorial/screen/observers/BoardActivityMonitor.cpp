/*
 * Subscribes one handler to the board, merge menu, drag and order events, and each of them moves a
 * deadline to 0.6 seconds from now. The board counts as busy until the clock passes that deadline.
 */
#include "story/tutorial/screen/observers/BoardActivityMonitor.h"

#include "board/rules/BoardController.h"
#include "board/screen/ItemDragController.h"
#include "board/screen/MergeMenu.h"
#include "core/GameRegister.h"
#include "data/sync/TaskService.h"
#include "engine/base/Clock.h"

namespace hearth {

BoardActivityMonitor::BoardActivityMonitor(Component& owner) {
    const auto follow = [&]<class... Args>(Event<Args...>& event) {
        // The subscription is tied to the owner but writes into this monitor, so the monitor must
        // stay in place for as long as the owner lives.
        event.Add({&owner, [this](Args...) { activeUntil_ = Clock::Get().Time() + 0.6; }});
    };
    BoardController& board = GameRegister::Get<BoardController>();
    follow(board.OnDropRejected);
    follow(board.OnItemMoved);
    follow(board.OnDroppedFromInventory);
    follow(board.OnItemsMerged);
    follow(board.OnCellChanged);
    follow(board.OnItemDropped);
    follow(board.OnCurrencyDropped);
    follow(board.OnMovedToInventory);
    follow(board.OnMovedFromInventory);
    follow(board.OnItemPutOnBench);
    follow(board.OnBoosterApplied);
    MergeMenu& window = MergeMenu::Get();
    follow(window.OnItemSell);
    follow(window.OnItemUndoSell);
    follow(window.TakeFromRewardSlot);
    follow(GameRegister::Get<ItemDragController>().DragEnded);
    follow(GameRegister::Get<TaskService>().TaskCompleted);
}

bool BoardActivityMonitor::IsActive() const {
    // A slow drag may outlast the deadline without any event, so dragging is asked for directly.
    return GameRegister::Get<ItemDragController>().IsDragging || Clock::Get().Time() < activeUntil_;
}

}  // namespace hearth
