// How the strip takes taps while it moves: its screener lies over the cells then, and hears them in their place.

#include "board/screen/MergeMenu.h"
#include "board/screen/tasks/TaskCell.h"
#include "board/screen/tasks/TaskItemCell.h"
#include "board/screen/tasks/TasksPanel.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Interface.h"
#include "engine/ui/Pointers.h"

namespace hearth {

// Where the finger comes down: when it is lifted, the cell may have moved on, or the strip have come to rest.
void TasksPanel::OnPointerDown(const PointerEvent& event) {
    if (event.pressed == screener && !event.isMistaken) pressed_ = TapAt(event.place);
}

void TasksPanel::OnPointerUp(const PointerEvent& event) {
    const Tap tap = std::exchange(pressed_, {});
    const bool isSwipe = (event.place - event.pressPlace).Length() >= Pointers::DragBeginsAt;
    if (!tap.target || event.isCancelled || isSwipe) return;
    if (!IsTaskCompletion) return Pass(tap);
    Sounds::Get().Play("Click");
    nextTap_ = tap;
}

Ref<SceneObject> TasksPanel::TargetBelow(Vector2 place) const {
    const Ref<Component> target = TapAt(place).target.As<Component>();
    return target ? Ref<SceneObject>(&target->Object()) : nullptr;
}

// What lies below the screener.
TasksPanel::Tap TasksPanel::TapAt(Vector2 place) const {
    if (HasInboxJustClosed() && rewardSlotContainer->ContainsWorldPoint(place)) return {};
    Graphic& cover = *screener->Get<Graphic>();
    cover.SetPointerTarget(false);
    const Ref<Graphic> seen = Interface::Get().GraphicAt(place);
    cover.SetPointerTarget(true);
    if (!seen || !seen->Object().IsBelow(Content())) return {};
    const Ref<IPointerClick> target = seen->Object().GetAbove<IPointerClick>();
    const Ref<TaskCell> card = seen->Object().GetAbove<TaskCell>();
    const bool doesNothing = target.As<TaskCell>() && !card->CanComplete();
    if (doesNothing) return {};
    const Ref<SimpleSlotCell> inbox = target.As<SimpleSlotCell>();
    return {target, card ? card->Task().id : 0, inbox && !inbox->IsEmpty() ? inbox->ItemCell()->Item()->uid : -1};
}

void TasksPanel::Pass(const Tap& tap) const {
    const Ref<Component> target = tap.target.As<Component>();
    if (!target || !target->IsActiveAndEnabled()) return;
    if (tap.present != -1) return MergeMenu::Get().TakePresent(tap.present);
    const Ref<TaskCell> card = target->Object().GetAbove<TaskCell>();
    if (!card || card == FindCard(tap.order)) tap.target->OnPointerClick({});
}

// On a card it was meant for an item, to read about it, or for the order itself.
void TasksPanel::ForgetNextTap() {
    const bool isHandIn = nextTap_.order != 0 && !nextTap_.target.As<TaskItemCell>();
    if (!isHandIn) nextTap_ = {};
}

// Not through what has come over the strip meanwhile.
void TasksPanel::PassNextTap() {
    const Tap tap = std::exchange(nextTap_, {});
    const Ref<Graphic> top = Interface::Get().GraphicAt(Rect().ToWorld(Rect().LocalBox().Center()));
    if (top && top->Object().GetAbove<TasksPanel>()) Pass(tap);
}

}  // namespace hearth
