#pragma once

#include <vector>

#include "data/model/GridItem.h"
#include "engine/base/Vector.h"
#include "engine/frame/Ease.h"
#include "engine/frame/Routine.h"
#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/ui/PointerEvents.h"

namespace hearth {

class BoardGuest;
class CommonCell;
class DailyQuestTaskCell;
class HorizontalLayoutGroup;
class ItemCell;
class NotificationLabel;
class ObjectPool;
class ScrollView;
class TaskCell;
struct GenericAwardStructure;
struct QuestTaskStructure;

// The strip under the board with the player's orders. From left to right: what waits in the inbox, ways to other
// boards, quests, then the orders, those first that can be handed in, and last the piggy bank.
//
// Its cells are children of the scroll view's content, and the last child stands at the left end. A layout group keeps
// them side by side; while they slide to new places it is switched off.
//
// How an order is handed in is in TasksPanelHandIn.cpp, and what becomes of a tap meanwhile in TasksPanelTaps.cpp.
class TasksPanel : public Component, public IPointerDown, public IPointerUp, public IPointerClick, public IPointerVeil {
    BOOST_DESCRIBE_CLASS(TasksPanel, (Component),
                         (scrollRect, layoutGroup, cellsPool, screener, hideCurve, rewardSlotContainer, toggleBoardCell,
                          boardLessEventCell, boardLessEventNotification, metaCell, dailyQuestTaskCell, noTasksCell,
                          collectionTaskCell, photoTaskCell, piggyBankTaskCell),
                         (), ())

public:
    Ref<ScrollView> scrollRect;
    Ref<HorizontalLayoutGroup> layoutGroup;  // on the content
    Ref<ObjectPool> cellsPool;
    Ref<SceneObject> screener;  // takes the taps while the strip moves
    Ease hideCurve;             // of a card that shrinks away
    Ref<RectTransform> rewardSlotContainer;
    Ref<DailyQuestTaskCell> dailyQuestTaskCell;
    Ref<BoardGuest> metaCell, noTasksCell, collectionTaskCell, photoTaskCell, toggleBoardCell, piggyBankTaskCell;
    Ref<CommonCell> boardLessEventCell;
    Ref<NotificationLabel> boardLessEventNotification;

    std::vector<Ref<TaskCell>> taskCells;  // in the order in which they got their orders

    bool IsTaskCompletion = false;        // an order is being handed in: the player stays on the board
    bool IsTasksUpdate = false;           // the strip is being rebuilt with movement
    bool IsRewardSlotStopUpdate = false;  // the slot of the inbox keeps what it shows

    // Once, by the board's window.
    void Init();
    // All of it at once, as it is now.
    void Rebuild();
    // The same with movement: orders that are gone shrink away, new ones come in from the right. Another call meanwhile
    // begins it anew. Nothing happens while the strip isn't seen or an order is being handed in; the strip catches up
    // with the next call.
    void RebuildSlow();
    // Looks again at what the player has. Orders that can be handed in now slide to the left end.
    void UpdateTasks();
    void ScrollTo(float position, double duration);
    // Now and then, while the board is open.
    void Tick();

    // What a tap on the order's button does. It picks what the player gives, those on the board first. When the server
    // has agreed, the items fly into the card and its awards to the player.
    void CompleteTask(const TaskCell& card);
    // A tap on a cell counts also while the strip moves. While an order is being handed in, the last one is remembered.
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnPointerClick(const PointerEvent&) override {}
    Ref<SceneObject> TargetBelow(Vector2 place) const override;
    // The player has gone on: only a tap that hands in another order still has its turn.
    void ForgetNextTap();

protected:
    void OnDisabled() override;

private:
    // An item on its way into a card.
    struct HandedInItem {
        Shared<GridItem> item;
        Ref<ItemCell> cell;  // that shows it on the board; none for one of the inventory
        std::size_t entry;   // for which thing of the order it is
    };

    struct Tap {
        Ref<IPointerClick> target;
        int order = 0;     // if it was on a card: another one may have it later
        int present = -1;  // if it was on the inbox: a newer one may lie there later. Its uid
    };

    SceneObject& Content() const;
    int LastChildIndex() const { return Content().ChildCount() - 1; }
    float GetStripX(const SceneObject& child) const;
    void ArrangeCells();
    // False when everything was in its place. Ends half a second later, with `onDone`.
    bool AnimateCellPositions(Action onDone = nullptr);
    void FitContentWidth();
    void EnableLayout(bool isOn = true);
    void PutIntoLine(SceneObject& cell) const;
    TaskCell& TakeTaskCell();
    void ReturnTaskCell(TaskCell& card);
    void ShrinkAway(const Ref<TaskCell>& card);
    Ref<TaskCell> FindCard(int taskId) const;
    void RefreshSpecialCells();
    void RefreshMetaCell();  // when stars have come
    void UpdateCards();
    Routine RebuildSlowRoutine();
    void EndRebuilding();
    bool HasInboxJustClosed() const;

    // Taps while it moves.

    Tap TapAt(Vector2 place) const;
    void Pass(const Tap& tap) const;
    void PassNextTap();

    // Handing in.

    void SetCompletionMode(bool isOn);
    void EndCompletion();
    std::vector<Shared<GridItem>> PickItems(const QuestTaskStructure& task) const;
    std::vector<HandedInItem> HoldItems(const std::vector<Shared<GridItem>>& items);
    void OnTaskCompleted(const QuestTaskStructure& task, const std::vector<HandedInItem>& items);
    void GiveUpCompletion();
    Routine CompleteTaskRoutine(Ref<TaskCell> card, std::vector<HandedInItem> items);
    void FinishCompletion();
    Routine GoOnRoutine();
    void FlyIntoCard(const TaskCell& card, const HandedInItem& item);
    void GiveAward(const GenericAwardStructure& award, Vector3 from);

    std::vector<Ref<TaskCell>> shrinking_;  // show no order any more, and go back to the pool by themselves
    std::vector<Ref<ItemCell>> heldCells_;  // of the board: they show what has been handed in until it flies
    bool hadInbox_ = false;                 // when the strip was last looked at
    double inboxClosedAt_ = -1;
    bool isHandInSeen_ = false;  // to its end
    Tap pressed_;
    Tap nextTap_;  // its turn comes when the order is done
};

}  // namespace hearth
