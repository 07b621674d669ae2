#pragma once

#include "engine/base/Ref.h"
#include "engine/base/Vector.h"

namespace hearth {

class SceneObject;

// What a handler learns of the finger or mouse. Places are pixels of the logical screen.
struct PointerEvent {
    static constexpr int NoFinger = -1;
    int finger = 0;
    Vector2 place;
    Vector2 pressPlace;        // where it went down
    Vector2 moved;             // since the last event of the drag; when one begins, since the press
    Ref<SceneObject> under;    // the topmost object at this place that takes the pointer, whoever handles the event
    Ref<SceneObject> pressed;  // the same for the place of the press
    bool isDragging = false;
    // The finger was not lifted here: the object was switched off, or something else began to be dragged.
    bool isCancelled = false;
    // It was meant for something else: one more tap, soon after the last, on what took the place of the tapped one in
    // between, a tap on a window that nobody can have seen yet, or a touch that stops a list. Buttons and cells ignore
    // it, so that whoever goes on tapping on "Unlock" or on an X pays, sells and uses nothing.
    bool isMistaken = false;
    float lines = 0;  // of the mouse wheel, up is positive
};

// What a component implements to hear of the pointer. An event goes to the nearest object, from the one under the
// pointer upwards, that has an enabled component for it, and there to all of them.
//
// A press: down, then up, then the click if the finger was lifted over the same object. A drag begins after 10 pixels;
// then it ends after the click. A drag that begins on another object than the pressed one (a button in a scroll view)
// cancels the press: up comes at once, and no click.
//
// If the object is switched off or destroyed meanwhile, it gets what is still to come (up, the end of the drag, the
// exit) at once, marked as cancelled, and no click.

class IPointerDown {
public:
    virtual void OnPointerDown(const PointerEvent& event) = 0;

protected:
    ~IPointerDown() = default;
};

class IPointerUp {
public:
    virtual void OnPointerUp(const PointerEvent& event) = 0;

protected:
    ~IPointerUp() = default;
};

class IPointerClick {
public:
    virtual void OnPointerClick(const PointerEvent& event) = 0;

protected:
    ~IPointerClick() = default;
};

// Lies over others and hands them what it hears: whoever taps on it means what is seen below.
class IPointerVeil {
public:
    virtual Ref<SceneObject> TargetBelow(Vector2 place) const = 0;

protected:
    ~IPointerVeil() = default;
};

// The finger went down where a drag of this one may begin, whoever is pressed there: what rolls on stops under it.
class IDragExpected {
public:
    virtual void OnDragExpected(const PointerEvent& event) = 0;

protected:
    ~IDragExpected() = default;
};

// The three of a drag go to the same object.
class IBeginDrag {
public:
    virtual void OnBeginDrag(const PointerEvent& event) = 0;

protected:
    ~IBeginDrag() = default;
};

class IDrag {
public:
    virtual void OnDrag(const PointerEvent& event) = 0;

protected:
    ~IDrag() = default;
};

class IEndDrag {
public:
    virtual void OnEndDrag(const PointerEvent& event) = 0;

protected:
    ~IEndDrag() = default;
};

// Something that was dragged is let go over this. It comes before the end of the drag.
class IDrop {
public:
    virtual void OnDrop(const PointerEvent& event) = 0;

protected:
    ~IDrop() = default;
};

// The pointer is over one object at a time, also during a drag: going from a parent's free area to a child that
// listens too leaves the parent, and coming back enters it again.
class IPointerEnter {
public:
    virtual void OnPointerEnter(const PointerEvent& event) = 0;

protected:
    ~IPointerEnter() = default;
};

class IPointerExit {
public:
    virtual void OnPointerExit(const PointerEvent& event) = 0;

protected:
    ~IPointerExit() = default;
};

class IScroll {
public:
    virtual void OnScroll(const PointerEvent& event) = 0;

protected:
    ~IScroll() = default;
};

}  // namespace hearth
