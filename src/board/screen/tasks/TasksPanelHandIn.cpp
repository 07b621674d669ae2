// How an order is handed in: the server decides first, then the player sees it.

#include <algorithm>

#include "board/screen/BoardGuest.h"
#include "board/screen/BoardItemAnimator.h"
#include "board/screen/MergeHintController.h"
#include "board/screen/MergeMenu.h"
#include "board/screen/inventory/InventoryMiniCell.h"
#include "board/screen/inventory/InventoryPanel.h"
#include "board/screen/tasks/TaskCell.h"
#include "board/screen/tasks/TaskItemCell.h"
#include "board/screen/tasks/TasksPanel.h"
#include "core/GameRegister.h"
#include "core/pools/ObjectPool.h"
#include "data/model/CurrentBoardContext.h"
#include "data/resources/ResourceManager.h"
#include "data/sync/TaskService.h"
#include "economy/rules/EnergyService.h"
#include "engine/scene/TransformTweens.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Button.h"
#include "engine/ui/LayoutController.h"
#include "engine/ui/ScrollView.h"
#include "services/rules/analytics/MarketingAnalytics.h"
#include "ui/helpers/GuiConfigsInfo.h"
#include "ui/hud/TopMenu.h"

namespace hearth {

// The three switches go together: the screener takes the taps, the layout group is off so that
// cells can slide, and the flag makes CompleteTask refuse a second order.
void TasksPanel::SetCompletionMode(bool isOn) {
    screener->SetActive(isOn);
    EnableLayout(!isOn);
    IsTaskCompletion = isOn;
}

// However it ended: nothing stays as it was held for the flight.
void TasksPanel::EndCompletion() {
    SetCompletionMode(false);
    GameRegister::Get<EnergyRegenService>().Paused = false;
    // FlyIntoCard takes each cell out of the list as its item leaves, so after a full run nothing
    // is left here; after a broken one, these are the cells whose turn never came.
    for (const Ref<ItemCell>& cell : std::exchange(heldCells_, {})) {
        cell->StopUpdate = false;
        cell->UpdateItemView();
    }
    TopMenu::Get().ResumeAll();
}

void TasksPanel::CompleteTask(const TaskCell& card) {
    // A copy, because the server's answer comes later, when the card may show another order.
    const QuestTaskStructure task = card.Task();
    if (IsTaskCompletion || !GameRegister::Get<CurrentBoardContext>().AreTaskItemsAvailable(task)) return;
    const std::vector<Shared<GridItem>> items = PickItems(task);
    // PickItems keeps one place for each required thing, so the index of the first null is also
    // the index of the card's cell. For an order of two of a kind with one at hand, the list is
    // {item, null} and the second cell shows that it is missing.
    if (const auto missing = std::ranges::find(items, nullptr); missing != items.end()) {
        const std::size_t entry = static_cast<std::size_t>(missing - items.begin());
        if (entry < card.itemCells.size()) card.itemCells[entry]->ShowMissing();
        return;
    }
    MergeMenu& window = MergeMenu::Get();
    window.SellPendingItem();
    if (std::exchange(IsTasksUpdate, false)) StopRoutines();  // what it would have shown is shown after this
    Sounds::Get().Play("TaskComplete");
    // Only the screener and the flag for now: the layout group is left as it is until the server
    // has agreed and OnTaskCompleted calls SetCompletionMode.
    screener->SetActive(true);
    IsTaskCompletion = true;
    // Held back before the request goes out; EndCompletion lets the counters and the energy go on
    // again, whether the order was done or refused.
    TopMenu::Get().SuspendUpdateCredits();
    TopMenu::Get().SuspendUpdateEnergy();
    TopMenu::Get().SuspendUpdateStars();
    GameRegister::Get<EnergyRegenService>().Paused = true;

    const auto selected = window.SelectedItem();
    std::vector<int> uids;
    for (const Shared<GridItem>& item : items) uids.push_back(item->uid);
    if (selected && std::ranges::find(uids, selected->uid) != uids.end()) window.RemoveSelection();
    // HoldItems runs while the callback is being built, so the cells are frozen before the request
    // starts and the answer can't change what they show.
    GameRegister::Get<TaskService>().CompleteTask(task, uids,
                                                  {this, [this, task, held = HoldItems(items)](bool isDone) {
                                                       isDone ? OnTaskCompleted(task, held) : GiveUpCompletion();
                                                   }});
}

void TasksPanel::GiveUpCompletion() {
    nextTap_ = {};
    EndCompletion();
    Rebuild();
}

// One for each thing that the order asks for; none where there is nothing left, since an order may want two of a kind
// of which there is one. What lies on the board goes first.
std::vector<Shared<GridItem>> TasksPanel::PickItems(const QuestTaskStructure& task) const {
    std::vector<Shared<GridItem>> picked;
    // Takes the first holder not picked yet, in the order GetItemHolders lists them. If 5, 5 and 8
    // are asked for, with A and B holding 5 and nobody 8, the result is {A, B, null}.
    for (const int id : task.requiredItems) {
        const std::vector<GridItemHolder> holders = GameRegister::Get<TaskService>().GetItemHolders(id);
        const auto free = std::ranges::find_if(holders, [&](const GridItemHolder& holder) {
            return std::ranges::find(picked, holder.Item) == picked.end();
        });
        picked.push_back(free == holders.end() ? nullptr : free->Item);
    }
    return picked;
}

// In the order in which they will fly. The server's answer takes them off the board, but the player still sees them
// there until it is their turn.
std::vector<TasksPanel::HandedInItem> TasksPanel::HoldItems(const std::vector<Shared<GridItem>>& items) {
    std::vector<HandedInItem> held;
    // The entry is the place in the order, not in the flight: with items of uid 31 and 12, and 12
    // in the earlier slot, 12 flies first with entry 1 and 31 second with entry 0.
    const auto add = [&](const Shared<GridItem>& item, Ref<ItemCell> cell) {
        const auto found = std::ranges::find(items, item->uid, [](const auto& picked) { return picked->uid; });
        if (found == items.end()) return false;
        held.push_back({item, cell, static_cast<std::size_t>(found - items.begin())});
        return true;
    };
    for (const Ref<SlotCell>& slot : MergeMenu::Get().SlotCells) {
        const Ref<ItemCell> cell = slot->ItemCell();
        // The check for an empty slot has to come first, since add reads the uid of the item.
        if (slot->IsEmpty() || !add(cell->Item(), cell)) continue;
        cell->StopUpdate = true;
        heldCells_.push_back(cell);
    }
    for (const Ref<InventoryMiniCell>& cell : MergeMenu::Get().InventoryPanel->Cells) add(cell->Item(), nullptr);
    return held;
}

void TasksPanel::OnTaskCompleted(const QuestTaskStructure& task, const std::vector<HandedInItem>& items) {
    // Looked up anew by id, as the cards may have changed during the wait. Without a card, or with
    // the strip hidden, there is nothing to fly into, and the strip is just rebuilt.
    const Ref<TaskCell> card = FindCard(task.id);
    if (!card || !IsActiveAndEnabled()) return GiveUpCompletion();
    MarketingAnalytics::SendEarnStarsFromAwards(task.awards);
    SetCompletionMode(true);
    ScaleTo(card->completeBtn->GetTransform(), 0, 0.3).With(EaseKind::InBack).Start();
    // The items just given may have counted for other orders too. This card is left out: its cells
    // are marked one by one as the items land.
    for (const Ref<TaskCell>& other : taskCells)
        if (other != card) other->UpdateTask();
    isHandInSeen_ = false;
    StartRoutine(CompleteTaskRoutine(card, items), {this, &TasksPanel::FinishCompletion});
    GameRegister::Get<MergeHintController>().Reset();
}

// Card and items are taken by value, because the routine runs on after its caller has returned.
Routine TasksPanel::CompleteTaskRoutine(Ref<TaskCell> card, std::vector<HandedInItem> items) {
    const QuestTaskStructure task = card->Task();
    if (scrollRect->Place().x > 0) {
        ScrollTo(0, 0.5);
        co_await Seconds(0.5);
    }
    // A flight lasts 0.9 s, a wait of 0.3 and a move of 0.6. Three items start at 0, 0.1 and 0.2,
    // so the last lands at 1.1, just when the pauses of 0.3 and 0.8 are over and the card may
    // shrink.
    for (const HandedInItem& item : items) {
        FlyIntoCard(*card, item);
        co_await Seconds(0.1);
    }
    MergeMenu& window = MergeMenu::Get();
    // Not before the last item has left, since FlyIntoCard asks this panel where an item starts.
    window.InventoryPanel->Rebuild();
    co_await Seconds(0.8);

    // Where the player sees it go.
    if (card->Object().SiblingIndex() <= LastChildIndex() - 6) {
        // The last child stands at the left end. With 12 children, a card at index 5 or lower,
        // seventh from the left or further, moves to index 7, the fifth.
        card->Object().SetSiblingIndex(LastChildIndex() - 4);
        AnimateCellPositions();
        co_await Seconds(0.5);
    }
    // Kept before the card shrinks and goes back to the pool; the awards still start from here.
    const Vector3 from = card->GetTransform().Position();
    ShrinkAway(card);
    co_await Seconds(0.3);

    GuiConfigsInfo::Instance().Vfx.SpawnFor(1, "RewardsExplosion", from, *window.Board->Object().Parent());
    const bool givesItem =
        std::ranges::find(task.awards, AssetKind::ITEM, &GenericAwardStructure::assetKind) != task.awards.end();
    // The inbox needs its place in the strip before GiveAward reads the slot's position as the end
    // of the flight.
    if (givesItem && !rewardSlotContainer->Object().IsSelfActive()) {
        rewardSlotContainer->Object().SetActive(true);
        ArrangeCells();
        AnimateCellPositions();
        co_await Seconds(0.5);
    }
    for (bool hasItemFlown = false; const GenericAwardStructure& award : task.awards) {
        // On the same way at the same time, two things would look like one.
        if (award.assetKind == AssetKind::ITEM && std::exchange(hasItemFlown, true)) co_await Seconds(0.15);
        GiveAward(award, from);
    }
    co_await piggyBankTaskCell->FlyIn(from, scrollRect->Viewport().Object().Rect());

    // Awaited directly, because RebuildSlow does nothing while an order is being handed in. The
    // flag after it is set only if every step before has run.
    co_await RebuildSlowRoutine();
    isHandInSeen_ = true;
}

// Whatever failed on the way, the player can leave the board again and goes on.
void TasksPanel::FinishCompletion() {
    if (!isHandInSeen_ && IsActiveAndEnabled()) return GiveUpCompletion();
    // The mode has to end before the remembered tap is passed, or CompleteTask would refuse it. If
    // that tap starts another order, IsTaskCompletion is true again and GoOnRoutine is left out.
    EndCompletion();
    PassNextTap();
    if (IsActiveAndEnabled() && !IsTaskCompletion) StartRoutine(GoOnRoutine());
}

Routine TasksPanel::GoOnRoutine() {
    co_await Seconds(0.1);
    UpdateCards();
    ArrangeCells();
    RebuildLayout(Content());
}

void TasksPanel::FlyIntoCard(const TaskCell& card, const HandedInItem& item) {
    MergeMenu& window = MergeMenu::Get();
    // The copy is made while the cell still shows the item; only then is the cell released to show
    // the board as it is now.
    RectTransform& copy = item.cell ? window.CreateItemCellCopy(*item.cell) : window.CreateItemCellCopy(item.item);
    if (item.cell) {
        item.cell->StopUpdate = false;
        item.cell->UpdateItemView();
        std::erase(heldCells_, item.cell);
    } else {
        copy.SetPosition(window.InventoryPanel->GetItemCellPos(item.item->uid));
    }
    // An order may ask for more than its card shows.
    const Ref<TaskItemCell> place = item.entry < card.itemCells.size() ? card.itemCells[item.entry] : nullptr;
    // The scaling also takes 0.9 s (0.12 + 0.42 + 0.36), so it is stopped before the copy goes
    // back for reuse. A copy that lands after the mode has ended marks nothing.
    const auto land = [this, &copy, place] {
        Tweens::Get().Stop(copy);
        MergeMenu::Get().ReturnItemCell(copy.Object());
        if (place && IsTaskCompletion) place->ShowDelivered();
    };
    MoveTo(copy, (place ? place->GetTransform() : card.GetTransform()).Position(), 0.6)
        .Wait(0.3)
        .OnComplete({this, land})
        .Start();
    Sequence(copy)
        .Then(ScaleTo(copy, 0.8f, 0.12).With(EaseKind::OutSine))
        .Then(ScaleTo(copy, 1.5f, 0.42).With(EaseKind::InSine))
        .Then(ScaleTo(copy, 0.6f, 0.36).With(EaseKind::InSine))
        .Start();
}

void TasksPanel::GiveAward(const GenericAwardStructure& award, Vector3 from) {
    MergeMenu& window = MergeMenu::Get();
    if (award.assetKind == AssetKind::STARS)
        TopMenu::Get().DropCurrency(AssetKind::STARS, from, award.count, {this, &TasksPanel::RefreshMetaCell});
    if (award.assetKind != AssetKind::ITEM || !GameRegister::Get<ResourceManager>().GetItem(award.itemId)) return;
    // Frozen until the icon lands, so that the item isn't seen in the slot while it still flies
    // there.
    IsRewardSlotStopUpdate = true;  // it lies in the inbox already
    GameRegister::Get<BoardItemAnimator>().FlyItemIcon(award.itemId, from, window.RewardSlot->GetTransform().Position(),
                                                       {this, [this] {
                                                            IsRewardSlotStopUpdate = false;
                                                            MergeMenu::Get().UpdateRewardSlot();
                                                        }});
}

}  // namespace hearth
