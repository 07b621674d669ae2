/*
 * Sends the cells of a reward window to where their awards are kept. FlyRewards drops everything
 * but items into the top bar at once, then launches the items one at a time through FlyItem, which
 * asks PlaceOfInbox for the target. That target depends on whether the board's window is open, so
 * it is looked up anew for each item, and the window is looked for again on landing.
 */
#include "board/screen/rewards/FlyRewards.h"

#include "board/screen/BoardGuest.h"
#include "board/screen/ItemCell.h"
#include "board/screen/MergeMenu.h"
#include "board/screen/SimpleSlotCell.h"
#include "board/screen/tasks/TasksPanel.h"
#include "core/GameRegister.h"
#include "data/model/CurrentBoardContext.h"
#include "engine/scene/TransformTweens.h"
#include "engine/sound/Sounds.h"
#include "ui/hud/Hud.h"
#include "ui/hud/TopMenu.h"
#include "ui/popups/Windows.h"
#include "ui/widgets/RewardCell.h"

namespace hearth {

namespace {

// The board's window while the player is there; else none.
Ref<MergeMenu> OpenBoard() {
    const auto board = Windows::Find<MergeMenu>();
    return Windows::IsOpen(board) ? board : nullptr;
}

void ShowInSlot(SimpleSlotCell& slot, const RewardCell& cell) {
    slot.SetHidden(false);
    if (const Ref<ItemCell> shown = slot.ItemCell()) shown->Icon->SetSprite(cell.Icon().GetSprite());
}

void FlyItem(RewardCell& cell, bool isLast) {
    Sounds::Get().Play("RouletteItemFly");
    const Ref<MergeMenu> board = OpenBoard();
    // The strip goes back to its start before the target is read below, because the card that may
    // serve as target moves with it.
    if (board) board->TasksPanel->ScrollTo(0, 0);
    const Vector3 target = PlaceOfInbox(cell.Award().boardId).GetTransform().Position();
    TopMenu::FlyCurrency(cell.Icon().Object(), cell.GetTransform().Position(), target, 0.5,
                         {&cell, [&cell, isLast] {
                              cell.GetTransform().SetLocalScale(0);
                              // Asked again, as the window may have closed during the flight. The
                              // cell has vanished by then either way.
                              const Ref<MergeMenu> board = OpenBoard();
                              if (!board) return;
                              // The last item lets the window refresh the slot itself. Earlier
                              // ones only lend it their picture, and only if their place is that
                              // slot and not the card to another board.
                              if (isLast) {
                                  board->ToggleUpdateRewardSlot(true);
                                  board->UpdateRewardSlot();
                              } else if (&PlaceOfInbox(cell.Award().boardId) == &board->RewardSlot->Object()) {
                                  ShowInSlot(*board->RewardSlot, cell);
                              }
                          }});
}

}  // namespace

SceneObject& PlaceOfInbox(int boardId) {
    const Ref<MergeMenu> board = OpenBoard();
    if (!board) return *Hud::Get().mergeMenuButton;
    return boardId == GameRegister::Get<CurrentBoardContext>().BoardId ? board->RewardSlot->Object()
                                                                       : board->TasksPanel->toggleBoardCell->Object();
}

// The list is taken by value, so the coroutine keeps its own references across the waits, whatever
// the caller does with its list. Three items set out after 0.1, 0.3 and 0.5 seconds, and the
// routine ends at 1.1. Without items it just waits the last half second.
Routine FlyRewards(std::vector<Ref<RewardCell>> cells) {
    std::vector<Ref<RewardCell>> items;
    for (const Ref<RewardCell>& cell : cells) {
        if (cell->Award().assetKind == AssetKind::ITEM) {
            items.push_back(cell);
            continue;
        }
        ScaleTo(cell->GetTransform(), 0, 0.3).With(EaseKind::InBack).Start();
        TopMenu::Get().DropAward(cell->Award(), cell->GetTransform().Position());
    }
    if (const Ref<MergeMenu> board = OpenBoard()) board->TasksPanel->RebuildSlow();
    for (const Ref<RewardCell>& cell : items) {
        cell->HideLabel(0.2, true);
        co_await Seconds(0.1);
        FlyItem(*cell, cell == items.back());
        co_await Seconds(0.1);
    }
    co_await Seconds(0.5);
}

}  // namespace hearth
