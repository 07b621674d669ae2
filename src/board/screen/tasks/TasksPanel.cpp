/*
 * Keeps the strip of cards in step with the orders and with what the player has. UpdateTasks and
 * Rebuild do it at once; RebuildSlow, to which the events in Init lead, does it in a routine that
 * shrinks away old cards, slides the others and pops in new ones. Places follow from the order of
 * the children, the last one standing at the left. The layout group is off while the routine
 * slides cells itself. taskCells holds the cards in use, shrinking_ those on their way out. While
 * IsTaskCompletion is set, none of these rebuilds begins.
 */
#include "board/screen/tasks/TasksPanel.h"

#include <algorithm>

#include "board/rules/BoardController.h"
#include "board/rules/BubbleService.h"
#include "board/rules/daily/DailyQuestService.h"
#include "board/screen/BoardGuest.h"
#include "board/screen/MergeMenu.h"
#include "board/screen/daily/DailyQuestPopup.h"
#include "board/screen/daily/DailyQuestTaskCell.h"
#include "board/screen/rewards/PurchaseRewardsPopup.h"
#include "board/screen/tasks/TaskCell.h"
#include "core/GameRegister.h"
#include "core/pools/ObjectPool.h"
#include "data/model/CurrentBoardContext.h"
#include "data/sync/TaskService.h"
#include "economy/rules/PiggyBankController.h"
#include "engine/base/Clock.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/GraphicTweens.h"
#include "engine/ui/LineLayoutGroup.h"
#include "engine/ui/ScrollView.h"
#include "events/rules/FamilyCollectionService.h"
#include "events/rules/GameEventService.h"
#include "story/diary/rules/DiaryService.h"
#include "ui/helpers/UiUtils.h"
#include "ui/popups/Windows.h"
#include "ui/widgets/CommonCell.h"
#include "ui/widgets/NotificationLabel.h"

namespace hearth {

HEARTHFOLD_COMPONENT(TasksPanel);

namespace {

constexpr double SlideSeconds = 0.5, ShrinkSeconds = 0.2;
constexpr float LineY = -100;  // of the middles of all cells in the content

}  // namespace

void TasksPanel::Init() {
    // Works for events of any signature: their arguments are dropped, as RebuildSlow looks
    // everything up by itself.
    const auto follow = [&]<class... Args>(Event<Args...>& event) {
        event.Add({this, [this](Args...) { RebuildSlow(); }});
    };
    BoardController& board = GameRegister::Get<BoardController>();
    follow(board.OnItemsMerged);
    follow(board.OnItemDropped);
    follow(board.OnCellChanged);
    follow(board.OnItemPutOnBench);
    follow(board.OnMovedToInventory);
    follow(GameRegister::Get<BubbleService>().BubbleRedeemed);
    follow(GameRegister::Get<TaskService>().ActiveTasksChanged);
    follow(GameRegister::Get<DailyQuestService>().Refreshed);
    follow(GameRegister::Get<GameEventService>().Changed);
    follow(GameRegister::Get<FamilyCollectionService>().AwardsChanged);
    follow(GameRegister::Get<DiaryService>().DiaryChanged);
    follow(GameRegister::Get<PiggyBankController>().Changed);
    MergeMenu& window = MergeMenu::Get();
    follow(window.OnItemSell);
    follow(window.TakeFromRewardSlot);
    follow(window.OnItemUndoSell);
    dailyQuestTaskCell->Init();
}

SceneObject& TasksPanel::Content() const {
    return layoutGroup->Object();
}

// --- The line ---

float TasksPanel::GetStripX(const SceneObject& child) const {
    // Half its own width plus all that stands to its left. With widths of 100, 320 and 460,
    // counted from the last child back, the middles are at 50, 260 and 650. Hidden neighbours take
    // no room, but a hidden child still learns where it would stand.
    float x = child.Rect().Width() * 0.5f;
    for (int i = child.SiblingIndex() + 1; i <= LastChildIndex(); ++i)
        if (const SceneObject& other = Content().Child(i); other.IsSelfActive()) x += other.Rect().Width();
    return x;
}

void TasksPanel::ArrangeCells() {
    // Filled from left to right: special cells, orders that are ready, the cell for no tasks,
    // orders with something on sale, the other orders, and the remaining special cells.
    std::vector<SceneObject*> line;
    const auto add = [&](const auto& cell) { line.push_back(&cell->Object()); };
    std::vector<Ref<TaskCell>> onSale, others;
    add(rewardSlotContainer);
    add(toggleBoardCell);
    add(boardLessEventCell);
    add(metaCell);
    add(dailyQuestTaskCell);
    const CurrentBoardContext& board = GameRegister::Get<CurrentBoardContext>();
    for (const Ref<TaskCell>& card : taskCells) {
        if (board.AreTaskItemsAvailable(card->Task()))
            add(card);
        else
            (card->IsOnSale() ? onSale : others).push_back(card);
    }
    add(noTasksCell);
    for (const Ref<TaskCell>& card : onSale) add(card);
    // The greatest index stands furthest left, so this keeps the other orders as they stand now
    // instead of shuffling them at every rebuild.
    std::ranges::sort(others, std::greater(), [](const auto& card) { return card->Object().SiblingIndex(); });
    for (const Ref<TaskCell>& card : others) add(card);
    add(collectionTaskCell);
    add(photoTaskCell);
    add(piggyBankTaskCell);

    // With 12 children the first of the line gets index 11, the next 10, and so on. Children
    // outside the line, such as cards still shrinking, end up with the lowest indexes, at the
    // right.
    int index = LastChildIndex();
    for (SceneObject* const cell : line) cell->SetSiblingIndex(index--);
    // What isn't seen yet waits where it would stand: else it comes running through all the others.
    for (SceneObject* const cell : line)
        if (!cell->IsSelfActive()) UiUtils::SetLocalX(*cell, GetStripX(*cell));
}

bool TasksPanel::AnimateCellPositions(Action onDone) {
    bool hasMoved = false;
    std::vector<Tween> slides;
    for (const Ref<SceneObject>& child : Content().ChildrenNow()) {
        if (!child->IsSelfActive()) continue;
        const float x = GetStripX(*child);
        // Up to 1 doesn't count as movement, so that callers needn't wait for a slide that nobody
        // can see. The slide is started all the same.
        hasMoved = hasMoved || std::abs(child->GetTransform().LocalPosition().x - x) > 1;
        slides.push_back(LocalMoveXTo(child->GetTransform(), x, SlideSeconds));
    }
    FitContentWidth();
    // The callback is due in this case too, else a caller that waits to switch the layout on again
    // would wait forever.
    if (slides.empty()) {
        onDone.CallIfAlive();
        return false;
    }
    // One slide carries the callback for all, since they start together and last equally long.
    std::move(slides.back()).OnComplete(std::move(onDone));
    for (Tween& slide : slides) std::move(slide).Start();
    return hasMoved;
}

void TasksPanel::FitContentWidth() {
    float width = 0;
    // Counts the same cells as GetStripX, so that the content ends where the last of them does.
    for (const auto& child : Content().Children())
        if (child->IsSelfActive()) width += child->Rect().Width();
    Content().Rect().SetSize({width, Content().Rect().Height()});
}

void TasksPanel::EnableLayout(bool isOn) {
    layoutGroup->SetEnabled(isOn);
}

void TasksPanel::PutIntoLine(SceneObject& cell) const {
    UiUtils::SetLocalY(cell, LineY);
}

void TasksPanel::ScrollTo(float position, double duration) {
    // An earlier scroll, or the swing left from the player's own swipe, would pull against the new
    // one.
    Tweens::Get().Stop(*scrollRect);
    scrollRect->StopMoving();
    ScrollXTo(*scrollRect, position, std::max(duration, 0.0)).Start();
}

// --- Cards ---

TaskCell& TasksPanel::TakeTaskCell() {
    TaskCell& card = cellsPool->Get<TaskCell>(true, &Content());
    // Index 0 is the right end, where a new card waits until ArrangeCells gives it its place.
    card.Object().SetSiblingIndex(0);
    PutIntoLine(card.Object());
    return card;
}

void TasksPanel::ReturnTaskCell(TaskCell& card) {
    // A tween left running would go on changing the card after the pool has given it out again.
    Tweens::Get().Stop(card.GetTransform());
    cellsPool->ReturnObject(card.Object());
}

void TasksPanel::ShrinkAway(const Ref<TaskCell>& card) {
    // It leaves taskCells at once, so updates and ArrangeCells pass it over. shrinking_ keeps it
    // until it is back in the pool, so that Rebuild can return it early; ReturnTaskCell then stops
    // this tween.
    std::erase(taskCells, card);
    shrinking_.push_back(card);
    Tweens::Get().Stop(card->GetTransform());
    ScaleTo(card->GetTransform(), Vector3{0, 0.5f, 0}, ShrinkSeconds)
        .With(hideCurve)
        .OnComplete({this,
                     [this, card] {
                         std::erase(shrinking_, card);
                         ReturnTaskCell(*card);
                     }})
        .Start();
}

Ref<TaskCell> TasksPanel::FindCard(int taskId) const {
    const auto card = std::ranges::find(taskCells, taskId, [](const auto& cell) { return cell->Task().id; });
    return card == taskCells.end() ? nullptr : *card;
}

void TasksPanel::RefreshSpecialCells() {
    dailyQuestTaskCell->Rebuild();
    for (const Ref<BoardGuest>& guest : {metaCell, noTasksCell, collectionTaskCell, photoTaskCell, toggleBoardCell})
        guest->Rebuild();
    if (!IsTaskCompletion) piggyBankTaskCell->Rebuild();  // else crystals are on their way there
    boardLessEventCell->Object().SetActive(
        GameRegister::Get<CurrentBoardContext>().IsMainBoard() &&
        GameRegister::Get<GameEventService>().HasActiveEvent(GameBoardType::BoardLess));
}

void TasksPanel::RefreshMetaCell() {
    const bool wasThere = metaCell->Object().IsSelfActive();
    RefreshSpecialCells();
    // The rest is only for the moment when the cell appears: it gets its height and place, and the
    // strip scrolls to it.
    if (wasThere || !metaCell->Object().IsSelfActive()) return;
    PutIntoLine(metaCell->Object());
    ArrangeCells();
    AnimateCellPositions();
    ScrollTo(0, SlideSeconds);
}

void TasksPanel::UpdateCards() {
    for (const Ref<TaskCell>& card : taskCells) card->UpdateTask();
}

void TasksPanel::Tick() {
    for (const Ref<TaskCell>& card : taskCells)
        if (card->IsActiveAndEnabled()) card->Tick();
}

// --- Rebuilding ---

void TasksPanel::UpdateTasks() {
    if (IsTaskCompletion) return;
    bool hasChanged = false;
    // UpdateTask stands before the `||` on purpose: the other way round, the first card with a
    // change would keep all later ones from being updated.
    for (const Ref<TaskCell>& card : taskCells) hasChanged = card->UpdateTask() || hasChanged;
    if (hasChanged) ScrollTo(0, SlideSeconds);
    RefreshSpecialCells();
    // The layout would put the cells in place at once, so it stays off while they slide, and the
    // callback below switches it on again.
    EnableLayout(!hasChanged);
    ArrangeCells();
    if (hasChanged)
        AnimateCellPositions({this, [this] {
                                  if (!IsTaskCompletion) EnableLayout();
                              }});
    else
        FitContentWidth();
}

void TasksPanel::Rebuild() {
    UpdateTasks();
    if (IsTaskCompletion) return;
    MergeMenu::Get().ToggleUpdateRewardSlot(true);
    for (const Ref<TaskCell>& card : std::exchange(shrinking_, {})) ReturnTaskCell(*card);

    const std::vector<QuestTaskStructure>& tasks = GameRegister::Get<CurrentBoardContext>().ActiveTasks();
    // Cards are reused and the orders dealt out by position. With five cards and three orders, the
    // two at the front of the list go back to the pool.
    while (taskCells.size() > tasks.size()) {
        ReturnTaskCell(*taskCells.front());
        taskCells.erase(taskCells.begin());
    }
    while (taskCells.size() < tasks.size()) taskCells.push_back(&TakeTaskCell());
    for (std::size_t i = 0; i < tasks.size(); ++i) taskCells[i]->SetTask(tasks[i]);
    UiUtils::SetLocalX(rewardSlotContainer, GetStripX(rewardSlotContainer->Object()));
    // Lets the next slow rebuild tell whether the inbox has appeared since.
    hadInbox_ = rewardSlotContainer->Object().IsSelfActive();
    // SetTask has just counted the items, so no card reports a change now. This pass finds out
    // which orders are ready and arranges the cards without sliding.
    UpdateTasks();
}

void TasksPanel::RebuildSlow() {
    if (IsTaskCompletion || !IsActiveAndEnabled() || Windows::IsOpen<PurchaseRewardsPopup>()) return;
    // A rebuild under way is dropped and begun from the top. The routine may thus be cut off at
    // each of its waits, and must leave lists there that a new run can go on from.
    if (IsTasksUpdate) StopRoutines();
    StartRoutine(RebuildSlowRoutine(), {this, &TasksPanel::EndRebuilding});
}

void TasksPanel::EndRebuilding() {
    // Called by the routine at its end and again as its callback; the flag lets only the first
    // call do anything.
    if (!std::exchange(IsTasksUpdate, false)) return;
    EnableLayout();
    screener->SetActive(false);
}

Routine TasksPanel::RebuildSlowRoutine() {
    screener->SetActive(true);
    IsTasksUpdate = true;
    EnableLayout(false);
    // Events that follow within this tenth of a second start the routine anew before it has
    // touched any card, so a burst ends in one rebuild.
    co_await Seconds(0.1);

    // Read before RefreshSpecialCells, which may switch the cell on.
    const bool hadWayHome = metaCell->Object().IsSelfActive();
    RefreshSpecialCells();
    if (!Windows::IsOpen<DailyQuestPopup>()) MergeMenu::Get().UpdateRewardSlot();
    // At the left end, where the player may not be looking.
    const bool hasInbox = rewardSlotContainer->Object().IsSelfActive(), hadInbox = std::exchange(hadInbox_, hasInbox);
    bool hasNews = (!hadWayHome && metaCell->Object().IsSelfActive()) || (!hadInbox && hasInbox);
    // HasInboxJustClosed keeps the screener on for a second from here. A new run after an
    // interruption still honours it, as the time is kept in a member.
    if (hadInbox && !hasInbox) inboxClosedAt_ = Clock::Get().Time();

    // A copy: the orders may be replaced while this waits.
    const std::vector<QuestTaskStructure> tasks = GameRegister::Get<CurrentBoardContext>().ActiveTasks();
    // Walks over a copy, because ShrinkAway erases from taskCells.
    for (const Ref<TaskCell>& card : std::vector(taskCells)) {
        if (std::ranges::find(tasks, card->Task().id, &QuestTaskStructure::id) != tasks.end())
            hasNews = card->UpdateTask() || hasNews;
        else
            ShrinkAway(card);
    }
    if (hasNews) ScrollTo(0, SlideSeconds);  // before any waiting: whoever begins anew finds no news
    // Asks the member list, so cards that an interrupted run left shrinking are waited for as
    // well. Only then do the others close the gaps.
    if (!shrinking_.empty()) co_await Seconds(ShrinkSeconds);
    ArrangeCells();
    if (AnimateCellPositions()) co_await Seconds(SlideSeconds);

    bool hasNew = false;
    for (const QuestTaskStructure& task : tasks) {
        // Also passes over cards that an interrupted run has already added, so no order gets two.
        if (FindCard(task.id)) continue;
        hasNew = true;
        TaskCell& card = TakeTaskCell();
        card.SetTask(task);
        // SetTask leaves the card as not ready; this finds out whether it is.
        card.UpdateTask();
        // It pops up at the right end, where its index puts it, and slides to its rank after the
        // pause below.
        UiUtils::SetLocalX(card, GetStripX(card.Object()));
        taskCells.push_back(&card);
        UiUtils::PopIn(card.GetTransform());
    }
    if (hasNew) {
        FitContentWidth();
        co_await Seconds(0.5);
        ArrangeCells();
        AnimateCellPositions();
        co_await Seconds(SlideSeconds);
    }
    // Several waits lie between the first count and this point, so everything is counted once
    // more.
    UpdateCards();
    // Needn't wait for the loop below, which only keeps the screener on a little longer.
    EnableLayout();
    while (HasInboxJustClosed()) co_await NextFrame();
    EndRebuilding();
}

// Where it was, there may be an order now that is ready: a tap more was not meant for it.
bool TasksPanel::HasInboxJustClosed() const {
    // Closed at 20.0, it counts as just closed until 21.0. The slides in between use up part of
    // that second.
    return Clock::Get().Time() < inboxClosedAt_ + 1;
}

void TasksPanel::OnDisabled() {
    // The routine is cut off wherever it stands, so what its end would have put right is done
    // here: screener, flag and layout.
    StopRoutines();
    screener->SetActive(false);
    IsTasksUpdate = false;
    EnableLayout();
    if (IsTaskCompletion) EndCompletion();
    nextTap_ = {};
}

}  // namespace hearth
