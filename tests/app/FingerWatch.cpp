/*
 * Compares where the items lie before and after the fingers act in a frame, and fails the running
 * test when one moved without being touched. BeforeFingersAct first checks what has changed since
 * the last look, then notes what lies under each touch and over which free cell a held item is let
 * go. AfterFingersActed looks again in the pointer phase and judges the change by those notes.
 * Both act only in frames with a press or a release, and leave what they saw in things_ for the
 * next comparison.
 */
#include "FingerWatch.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "board/screen/ItemDragController.h"
#include "board/screen/MergeMenu.h"
#include "board/screen/bubbles/BubbleFloatingCell.h"
#include "board/screen/inventory/InventoryMiniCell.h"
#include "core/GameRegister.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/GameBoardParams.h"
#include "data/model/PlayerProfile.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/frame/Engine.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Input.h"
#include "engine/ui/Interface.h"
#include "engine/ui/Pointers.h"

namespace hearth {

namespace {

// Thing::where is only a view, so it has to point at text that lives as long as the program, as
// these do.
constexpr std::string_view Board = "cell", Bag = "the bag", Inbox = "the inbox", Bubble = "a bubble";

// Fingers that come down or are lifted in this frame.
std::vector<Input::PointerEvent> TouchesNow() {
    using Kind = Input::PointerEvent::Kind;
    std::vector<Input::PointerEvent> touches = Input::Get().PointerEvents();
    std::erase_if(touches, [](const auto& event) { return event.kind != Kind::Press && event.kind != Kind::Release; });
    return touches;
}

std::string NameOf(const GridItem& item) {
    return Format("{0}:{1}", item.ItemRes->Key(), item.uid);
}

// What a tap is for, also where something lies over it that hands it on.
Ref<SceneObject> ObjectAt(Vector2 place) {
    const Ref<Graphic> seen = Interface::Get().GraphicAt(place);
    if (!seen) return nullptr;
    const auto veil = seen->Object().GetAbove<IPointerClick>().As<IPointerVeil>();
    return veil ? veil->TargetBelow(place) : Ref<SceneObject>(&seen->Object());
}

std::string TellWay(const std::string& from, const std::string& to) {
    if (to.empty()) return " is gone from " + from;
    return from == to ? " stayed in " + from : " went from " + from + " to " + to;
}

// For a button the one that is selected, and for the empty inbox the one that is on its way there.
Shared<GridItem> ThingOf(const SceneObject& object) {
    if (const auto stored = object.GetAbove<InventoryMiniCell>()) return stored->Item();
    const MergeMenu& window = MergeMenu::Get();
    const auto slot = object.GetAbove<SimpleSlotCell>();
    // Whatever is neither a slot nor a cell of the bag counts as a touch of the selected item.
    if (!slot) return window.SelectedItem();
    if (!slot->IsEmpty()) return slot->ItemCell()->Item();
    const GridCells& inbox = GameRegister::Get<CurrentBoardContext>().Inbox();
    return slot == window.RewardSlot && !inbox.empty() ? inbox.back() : nullptr;
}

// -1 where a thing is seen, and beside the board.
int FreeCellAt(Vector2 place) {
    const Ref<SceneObject> object = ObjectAt(place);
    const Ref<SlotCell> slot = object ? object->GetAbove<SlotCell>() : nullptr;
    if (!slot || slot->ItemCell()->StopUpdate) return -1;
    // An item that is being sold is taken as gone already, so its cell counts as free.
    return slot->IsEmpty() || slot->ItemCell()->Item()->isSelling ? slot->Ix() : -1;
}

}  // namespace

std::string FingerWatch::Thing::Place() const {
    return cell == -1 ? std::string(where) : Format("{0} {1}", where, cell);
}

void FingerWatch::Begin() {
    Engine::Part<FingerWatch>();
}

FingerWatch::FingerWatch() {
    Pointers::Get();  // it acts before this looks again
    Engine::Get().At(Phase::Input, [this] { BeforeFingersAct(); });
    Engine::Get().At(Phase::Pointer, [this] { AfterFingersActed(); });
}

FingerWatch::Things FingerWatch::LookAround() {
    Things things;
    const auto add = [&](const GridCells& cells, std::string_view where) {
        // The index goes on over empty cells too, since it is the number of the cell: with nothing
        // in cell 0, the next item is at 1. Outside a board it is left at -1, so items that move
        // up in the bag or the inbox haven't moved for Compare.
        for (int i = 0; const Shared<GridItem>& item : cells) {
            if (item) things[item->uid] = {item, where, where == Board ? i : -1};
            ++i;
        }
    };
    const PlayerProfile& player = GameRegister::Get<PlayerProfile>();
    add(player.mergeGrid, Board);
    add(player.inventory, Bag);
    add(player.inbox, Inbox);
    add(player.bubbles, Bubble);
    for (const Shared<GameBoardParams>& event : player.gameBoards) {
        add(event->mergeGrid, Board);
        add(event->inbox, Inbox);
        if (event->bubbles) add(*event->bubbles, Bubble);
    }
    return things;
}

// What the screen promises there.
FingerWatch::Touch FingerWatch::Look(int finger, Vector2 place) {
    const Ref<SceneObject> object = ObjectAt(place);
    if (!object) return {finger, -1, "nothing"};
    const Shared<GridItem> item = ThingOf(*object);
    return {finger, item ? item->uid : -1, object->Name() + (item ? " with " + NameOf(*item) : "")};
}

bool FingerWatch::IsTouched(int uid) const {
    return std::ranges::find(touches_, uid, &Touch::uid) != touches_.end();
}

void FingerWatch::BeforeFingersAct() {
    const std::vector<Input::PointerEvent> touches = TouchesNow();
    if (touches.empty()) return;
    // What differs from the last look happened between touches, so it is judged without a finger.
    // Only then does this look become the base for what the fingers do in this frame.
    Things now = LookAround();
    Compare(now, false);
    things_ = std::move(now);
    // Forgets the last drop, which is to be judged only in its own frame. While this is -1,
    // droppedUid_ has no effect.
    dropCell_ = -1;
    for (const Input::PointerEvent& event : touches) {
        const bool isPress = event.kind == Input::PointerEvent::Kind::Press;
        // A press starts the finger's touches anew, while a release is added to them: both the
        // thing it came down on and the thing it was lifted over count as touched.
        if (isPress) std::erase_if(touches_, [&](const Touch& touch) { return touch.finger == event.finger; });
        touches_.push_back(Look(event.finger, event.place));
        touchedEver_.insert(touches_.back().uid);
        // The first touch in the list is the press, as the release was put behind it. So this is
        // the item that was picked up, not the one under the lifted finger.
        const Touch& pressed = *std::ranges::find(touches_, event.finger, &Touch::finger);
        const bool isHeld = GameRegister::Get<ItemDragController>().IsDraggingUid(pressed.uid);
        if (isPress || !isHeld || BoardScreen::IsAwaitingServer()) continue;
        droppedUid_ = pressed.uid;
        dropCell_ = FreeCellAt(event.place);
    }
}

void FingerWatch::AfterFingersActed() {
    if (TouchesNow().empty()) return;
    Things now = LookAround();
    Compare(now, true);
    things_ = std::move(now);
}

void FingerWatch::Compare(const Things& now, bool isByFinger) const {
    std::string faults;
    // Goes through what was there before; an item that is new in this look is no fault.
    for (const auto& [uid, thing] : things_) {
        const auto found = now.find(uid);
        const Thing* const after = found == now.end() ? nullptr : &found->second;
        // What the server has brought anew lies where it says.
        const bool hasMoved =
            after && after->item == thing.item && (after->where != thing.where || after->cell != thing.cell);
        // Three cases. An item let go over free cell 7 must be in cell 7 afterwards: back in 3 or
        // gone is a fault, though it was touched. Any other item may move or vanish in a finger's
        // frame only if touched, or vanish if it was being sold. Between touches only a move
        // counts, and a touch at any earlier time excuses it.
        bool isFault = false;
        if (isByFinger && uid == droppedUid_ && dropCell_ != -1)
            isFault = !after || after->cell != dropCell_;
        else if (isByFinger)
            isFault = (hasMoved || (!after && !thing.item->isSelling)) && !IsTouched(uid);
        else  // What is gone went into an order, or its time was over. What was in a bubble comes when it is paid for.
            isFault = hasMoved && thing.where != Bubble && !touchedEver_.contains(uid);
        if (isFault) faults += "\n  " + NameOf(*thing.item) + TellWay(thing.Place(), after ? after->Place() : "");
    }
    if (faults.empty()) return;
    std::string way;
    for (const Touch& touch : touches_) way += (way.empty() ? "" : ", then ") + touch.what;
    // This failure doesn't stop the test, so the game plays on and later faults are told too.
    ADD_FAILURE() << Format("After {0:0.0} s the finger touched {1}; but", Clock::Get().Time(), way) << faults;
}

}  // namespace hearth
