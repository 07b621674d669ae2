/*
 * Once a frame, works through the pointer events in order: each one first finds anew what lies
 * under its finger, then drives that finger's press, drag or release. Listeners are found by
 * walking up from the object under the finger; those of a press are chosen when it begins and kept
 * in the Finger until it ends. Beside this, lastTap_ and news_ serve to judge whether a tap came
 * too early to be meant: Press and Release ask them, Release records the tap, and the end of the
 * frame notes when its news could be seen. Listeners run in the midst of these steps and may
 * switch objects off, which comes back here through OnSwitchedOff, so state is put in order before
 * a call.
 */
#include "engine/ui/Pointers.h"

#include <algorithm>
#include <utility>

#include "engine/base/Clock.h"
#include "engine/base/Guard.h"
#include "engine/frame/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Input.h"
#include "engine/ui/Interface.h"

namespace hearth {

namespace {

constexpr double SeenAfter = 0.25;  // seconds after the picture

template <class... Interfaces>
bool Handles(const SceneObject& object) {
    // One enabled component with one of the interfaces is enough. A disabled one does not count,
    // so the search in HandlerOf goes on to the parent.
    return std::any_of(object.Components().begin(), object.Components().end(), [](const auto& component) {
        return component->IsEnabled() && (dynamic_cast<Interfaces*>(component.get()) || ...);
    });
}

// The nearest object, from this one upwards, that listens to one of these.
template <class... Interfaces>
Ref<SceneObject> HandlerOf(Ref<SceneObject> from) {
    for (SceneObject* object = from.Get(); object; object = object->Parent())
        if (Handles<Interfaces...>(*object)) return object;
    return nullptr;
}

template <class Interface>
void Send(Ref<SceneObject> to, void (Interface::*method)(const PointerEvent&), const PointerEvent& event) {
    if (!to) return;
    std::vector<Ref<Component>> components;  // as they are now; the first may change them
    for (const auto& component : to->Components())
        if (dynamic_cast<Interface*>(component.get())) components.emplace_back(component.get());
    // Whether it still exists and is enabled is asked at its own turn, because an earlier listener
    // may have changed that.
    for (const Ref<Component>& component : components)
        if (component && component->IsEnabled())
            Guard([&] { (dynamic_cast<Interface&>(*component).*method)(event); }, [&] { return component->Path(); });
}

// What a tap at this place is for.
Ref<SceneObject> TargetAt(Vector2 place) {
    // The result serves to judge a tap and is not who gets the click: a veil on the handler's
    // object names what lies below it instead, while the click still goes to the handler.
    const Ref<Graphic> graphic = Interface::Get().GraphicAt(place);
    const Ref<SceneObject> handler = graphic ? HandlerOf<IPointerClick>(&graphic->Object()) : nullptr;
    const Ref<IPointerVeil> veil = handler ? handler->Get<IPointerVeil>() : nullptr;
    return veil ? veil->TargetBelow(place) : handler;
}

bool IsWayOut(const SceneObject& thing) {
    const Ref<Button> button = thing.Get<Button>();
    return button && button->isWayOut;
}

bool IsWithin(const SceneObject* object, const SceneObject& whole) {
    return object && (object == &whole || object->IsBelow(whole));
}

}  // namespace

Pointers::Pointers() {
    Input::Get();
    Engine::Get().At(Phase::Pointer, [this] { Run(); });
    Engine::Get().At(Phase::EndOfFrame, [this] { OnPictureSeen(); });
    Scene::Get().SwitchedOff.Add([this](SceneObject& object) { OnSwitchedOff(object); });
}

Pointers& Pointers::Get() {
    return Engine::Part<Pointers>();
}

// The reference holds only until fingers_ grows or shrinks, since the vector may then move its
// elements.
Pointers::Finger& Pointers::Find(int id) {
    const auto found = std::find_if(fingers_.begin(), fingers_.end(), [id](const Finger& f) { return f.id == id; });
    if (found != fingers_.end()) return *found;
    fingers_.emplace_back().id = id;
    return fingers_.back();
}

bool Pointers::HasPressedInterface(int id) const {
    return std::ranges::any_of(fingers_, [id](const Finger& f) { return f.id == id && f.hasPressedInterface; });
}

bool Pointers::IsInterfacePressed() const {
    return std::ranges::any_of(fingers_, &Finger::hasPressedInterface);
}

void Pointers::Run() {
    const Input& input = Input::Get();
    const std::vector<Input::PointerEvent>& events = input.PointerEvents();
    for (Finger& finger : fingers_) finger.wasHeard = false;
    for (std::size_t i = 0; i < events.size(); ++i) {
        using Kind = Input::PointerEvent::Kind;
        const Input::PointerEvent& event = events[i];
        // Of successive moves of one finger only the last counts. An event of another kind or
        // finger in between ends the row, so the order of presses and releases stays as it was.
        const bool isPassing = event.kind == Kind::Move && i + 1 < events.size() && events[i + 1].kind == Kind::Move &&
                               events[i + 1].finger == event.finger;
        if (isPassing) continue;
        Finger& finger = Find(event.finger);
        finger.wasHeard = true;
        finger.time = event.time;
        // A cancellation leaves the finger at its last place instead of taking the event's.
        Look(finger, event.kind == Kind::Cancel ? finger.place : event.place);
        if (event.finger == input.PrimaryFinger()) isOverInterface_ = static_cast<bool>(finger.under);
        switch (event.kind) {
            case Kind::Move:
                Move(finger);
                break;
            case Kind::Press:
                Press(finger);
                break;
            case Kind::Release:
                // The release may lie further on than the last move, so the drag first gets there,
                // or even begins, before it ends.
                Move(finger);
                Release(finger);
                break;
            case Kind::Cancel:
                // With the awaited objects and the drag cleared first, Release finds nobody to
                // click, drop on or end a drag for; it just resets the finger and sends the exit.
                CancelPress(finger);
                CancelDrag(finger);
                Release(finger);
                break;
            case Kind::Scroll: {
                PointerEvent scroll = EventOf(finger);
                scroll.lines = event.lines;
                Send(HandlerOf<IScroll>(finger.under), &IScroll::OnScroll, scroll);
                break;
            }
        }
    }
    // Things move under a pointer that rests.
    for (Finger& finger : fingers_) {
        // A finger that was heard is not looked at again, so isOverInterface_ keeps what was there
        // before its listeners ran, even if they closed it.
        if (finger.wasHeard) continue;
        Look(finger, finger.place);
        if (finger.id == input.PrimaryFinger()) isOverInterface_ = static_cast<bool>(finger.under);
    }
    // Finger 0 stays as the resting pointer; another one is forgotten as soon as it is up.
    std::erase_if(fingers_, [](const Finger& finger) { return finger.id != 0 && !finger.isDown; });
}

PointerEvent Pointers::EventOf(const Finger& finger) const {
    PointerEvent event;
    event.finger = finger.id;
    event.place = finger.place;
    event.pressPlace = finger.isDown ? finger.pressPlace : finger.place;
    event.under = finger.under;
    event.pressed = finger.pressed;
    event.isDragging = finger.isDragging;
    event.isMistaken = finger.isMistaken;
    return event;
}

// Finds what is under the finger now, and tells those that it came to and left.
void Pointers::Look(Finger& finger, Vector2 place) {
    finger.place = place;
    const Ref<Graphic> graphic = Interface::Get().GraphicAt(place);
    finger.under = graphic ? Ref<SceneObject>(&graphic->Object()) : nullptr;
    // Handlers are compared, not graphics: going from one child to another below the same handler
    // sends nothing.
    const Ref<SceneObject> now = HandlerOf<IPointerEnter, IPointerExit>(finger.under);
    if (now == finger.entered) return;
    // Taken out before the call, so that a listener that switches the object off does not cause a
    // second exit. The new one is set before its enter call for the opposite reason: switched off
    // there, it still gets its exit.
    Send(std::exchange(finger.entered, nullptr), &IPointerExit::OnPointerExit, EventOf(finger));
    finger.entered = now;
    Send(now, &IPointerEnter::OnPointerEnter, EventOf(finger));
}

void Pointers::Press(Finger& finger) {
    if (finger.isDown) {  // its release was lost
        CancelPress(finger);
        CancelDrag(finger);
    }
    finger.isDown = true;
    finger.hasPressedInterface = static_cast<bool>(finger.under);
    finger.pressPlace = finger.place;
    finger.pressFrame = Clock::Get().Frame();
    finger.pressed = finger.under;
    finger.awaitsUp = HandlerOf<IPointerUp>(finger.under);
    finger.awaitsClick = HandlerOf<IPointerClick>(finger.under);
    // Kept apart from awaitsClick, since behind a veil the two differ.
    finger.target = TargetAt(finger.place);
    finger.isMistaken = IsMistaken(finger);
    Prolong(finger);
    finger.dragged = HandlerOf<IBeginDrag, IDrag, IEndDrag>(finger.under);
    // Looked up before OnDragExpected is sent, whose listeners may change things. The event for
    // OnPointerDown is built after it, so that it carries a TakeNoTap made there.
    const Ref<SceneObject> down = HandlerOf<IPointerDown>(finger.under);
    Send(finger.dragged, &IDragExpected::OnDragExpected, EventOf(finger));
    Send(down, &IPointerDown::OnPointerDown, EventOf(finger));
}

void Pointers::Move(Finger& finger) {
    if (!finger.isDown || !finger.dragged) return;
    if (!finger.isDragging) {
        const Vector2 way = finger.place - finger.pressPlace;
        // The press stays a possible tap until the finger is 10 pixels away from where it came
        // down.
        if (way.Length() < DragBeginsAt) return;
        // A drag takes the press away from another object: a button in a scroll view gets a
        // cancelled OnPointerUp and no click. An object that handles both keeps its press and may
        // still be clicked after the drag.
        const Ref<SceneObject> pressed = finger.awaitsClick ? finger.awaitsClick : finger.awaitsUp;
        if (pressed != finger.dragged) CancelPress(finger);
        finger.isDragging = true;
        PointerEvent begin = EventOf(finger);
        begin.moved = way;
        // Set before the call; the OnDrag that follows at once therefore has a `moved` of zero, as
        // the whole way was already told to OnBeginDrag.
        finger.lastDragPlace = finger.place;
        Send(finger.dragged, &IBeginDrag::OnBeginDrag, begin);
    } else if (finger.place == finger.lastDragPlace) {
        return;
    }
    PointerEvent drag = EventOf(finger);
    drag.moved = finger.place - std::exchange(finger.lastDragPlace, finger.place);
    Send(finger.dragged, &IDrag::OnDrag, drag);
}

bool Pointers::GoesOnTapping(const Finger& finger) const {
    constexpr float Near = 60;
    return lastTap_ && (finger.place - lastTap_->place).Length() <= Near && finger.time < lastTap_->until;
}

void Pointers::Prolong(const Finger& finger) {
    if (!GoesOnTapping(finger)) return;
    // After a tap at 10.0, a press at 10.3 moves the end from 10.5 to 10.8, but one at 11.8 in the
    // same row moves it to 12.0 at most. The maximum below keeps a later end that OnPictureSeen
    // has set.
    const double until = std::min(finger.time + MistakenFor, lastTap_->time + MistakenAtMost);
    lastTap_->until = std::max(lastTap_->until, until);
}

// The next of a row, which has the same name, is no surprise; nor is a neighbour that was there all the time. And
// whoever goes on tapping where a way out has come wants to be rid of what they see by now.
bool Pointers::IsMistaken(const Finger& finger) const {
    if (!finger.target) return false;
    const bool isGoingOn =
        GoesOnTapping(finger) && !(IsWayOut(*finger.target) && finger.time >= lastTap_->time + MistakenFor);
    // Outside of a row of taps, only what has newly come can make this one mistaken.
    if (!isGoingOn) return IsNews(*finger.target, finger.time);
    if (finger.target->Name() == lastTap_->name) return false;
    return !lastTap_->target || TargetAt(lastTap_->place) != lastTap_->target;
}

// Of a thing the last news is enough. It stays: on a slow machine a tap may wait long for its turn.
void Pointers::ForgiveHaste(SceneObject& moving) {
    // Leaves one entry for an object at most, and drops those whose object is gone.
    std::erase_if(news_, [&](const News& news) { return !news.moving || news.moving == &moving; });
    // The time is provisional: OnPictureSeen replaces it at the end of this frame.
    news_.push_back({&moving, Clock::Get().Frame(), Clock::Get().RealTime()});
}

void Pointers::OnPictureSeen() {
    const double now = Clock::Get().RealTime();
    const int frame = Clock::Get().Frame();
    for (News& news : news_)
        if (news.frame == frame) news.seenAt = now;
    // A tap at 10.0 whose frame ends at 10.9 would have run out at 10.5, before its effect could
    // be seen; so it lasts until 11.15.
    if (lastTap_ && lastTap_->frame == frame) lastTap_->until = std::max(lastTap_->until, now + SeenAfter);
}

bool Pointers::IsNews(const SceneObject& thing, double time, int sinceFrame) const {
    // In haste, what came since the last tap stays news until that tap's `until`, wherever it
    // lies. After a tap at 10.0, a window that came in its frame and was seen at 10.05 is news
    // until 10.5, but a way out in it only until 10.3.
    const bool isInHaste = !IsWayOut(thing) && lastTap_ && time < lastTap_->until;
    return std::ranges::any_of(news_, [&](const News& news) {
        return news.frame >= sinceFrame &&
               (time < news.seenAt + SeenAfter || (isInHaste && lastTap_->frame <= news.frame)) && news.moving &&
               IsWithin(&thing, *news.moving);
    });
}

bool Pointers::CanTap(const SceneObject& thing) const {
    // Fails too when something else covers the middle, even if the rest is free.
    return TargetAt(thing.Rect().ToWorld(thing.Rect().LocalBox().Center())).Get() == &thing &&
           !IsNews(thing, Clock::Get().RealTime());
}

void Pointers::Release(Finger& finger) {
    if (!finger.isDown) return;
    Prolong(finger);
    // Another finger may have opened a window since, or closed the one that this one is on.
    finger.isMistaken = finger.isMistaken || (finger.target && IsNews(*finger.target, finger.time, finger.pressFrame));
    // Settled before OnPointerUp, whose listeners may change who handles clicks here. If they
    // switch the awaited object off, CancelPress empties awaitsClick and no click follows.
    const bool isOverPressed = finger.awaitsClick && HandlerOf<IPointerClick>(finger.under) == finger.awaitsClick;
    Send(std::exchange(finger.awaitsUp, nullptr), &IPointerUp::OnPointerUp, EventOf(finger));
    // Whoever was switched off by now awaits nothing any more.
    const Ref<SceneObject> clicked = std::exchange(finger.awaitsClick, nullptr);
    if (isOverPressed && clicked) {
        if (const Ref<SceneObject>& target = finger.target; target && !finger.isMistaken)
            lastTap_ = Tap{.target = target,
                           .name = target->Name(),
                           .place = finger.place,
                           .frame = Clock::Get().Frame(),
                           .time = finger.time,
                           .until = finger.time + MistakenFor};
        // Sent for a mistaken tap too, with isMistaken set, so listeners have to ask for it.
        // lastTap_ is already set, so a ForgetTap in a listener applies to this very tap.
        Send(clicked, &IPointerClick::OnPointerClick, EventOf(finger));
    }
    if (finger.isDragging && finger.dragged) {
        // The drop comes before the end of the drag. If its listener switches the dragged object
        // off, CancelDrag sends the end, and the one below goes to nobody.
        Send(HandlerOf<IDrop>(finger.under), &IDrop::OnDrop, EventOf(finger));
        // Built while isDragging is still set, so that the listener sees that a drag ended.
        const PointerEvent end = EventOf(finger);
        finger.isDragging = false;
        Send(std::exchange(finger.dragged, nullptr), &IEndDrag::OnEndDrag, end);
    }
    finger.isDown = finger.isDragging = finger.hasPressedInterface = false;
    finger.pressed = finger.dragged = nullptr;
    if (finger.id != 0)  // a finger is gone, a mouse stays
        Send(std::exchange(finger.entered, nullptr), &IPointerExit::OnPointerExit, EventOf(finger));
}

void Pointers::CancelPress(Finger& finger) {
    PointerEvent event = EventOf(finger);
    event.isCancelled = true;
    // Those that await the click are not told; only OnPointerUp hears of the cancellation.
    finger.awaitsClick = nullptr;
    Send(std::exchange(finger.awaitsUp, nullptr), &IPointerUp::OnPointerUp, event);
}

void Pointers::CancelDrag(Finger& finger) {
    PointerEvent event = EventOf(finger);
    event.isCancelled = true;
    const Ref<SceneObject> dragged = std::exchange(finger.dragged, nullptr);
    // A drag that was expected but had not begun is dropped without an event.
    if (std::exchange(finger.isDragging, false)) Send(dragged, &IEndDrag::OnEndDrag, event);
}

void Pointers::OnSwitchedOff(SceneObject& object) {
    for (Finger& finger : fingers_) {
        // The press ends as a whole if either of the two lies within the object. The finger itself
        // stays down until its release.
        if (IsWithin(finger.awaitsUp.Get(), object) || IsWithin(finger.awaitsClick.Get(), object)) CancelPress(finger);
        if (IsWithin(finger.dragged.Get(), object)) CancelDrag(finger);
        if (!IsWithin(finger.entered.Get(), object)) continue;
        PointerEvent event = EventOf(finger);
        event.isCancelled = true;
        Send(std::exchange(finger.entered, nullptr), &IPointerExit::OnPointerExit, event);
    }
}

}  // namespace hearth
