#pragma once

#include <algorithm>
#include <optional>
#include <string>
#include <vector>

#include "engine/ui/PointerEvents.h"

namespace hearth {

class Graphic;

// Turns what the fingers do into the events of PointerEvents.h. Each finger has a press and a drag of its own.
class Pointers {
public:
    static constexpr float DragBeginsAt = 10;  // pixels
    // So many seconds after a tap another one at its place is taken for its repetition; but a row of them ends.
    static constexpr double MistakenFor = 0.5, MistakenAtMost = 2;

    // Of the way that begins a drag, so much counts as speed: nobody knows how long the finger took for its first
    // pixels.
    static float SwiftShare(float way) { return 1 - DragBeginsAt / way; }
    // Of what a finger drags, when it went on by `way`. It follows within some frames, so that a finger that has rested
    // throws nothing.
    template <class Way>
    static Way DragSpeed(Way before, Way way, float seconds) {
        return seconds > 0 ? Lerp(before, way / seconds, std::min(seconds * 20, 1.0f)) : before;
    }

    Pointers();
    static Pointers& Get();

    // Whether the primary pointer is over the interface and not over the world, as this frame's events found it: a tap
    // that closed a window was over it.
    bool IsOverInterface() const { return isOverInterface_; }
    // Whether a finger that is down was put there onto the interface.
    bool HasPressedInterface(int finger) const;
    bool IsInterfacePressed() const;  // by any finger

    // It comes over the screen now, changes by itself, or begins to leave. Whoever taps on it before that can be seen,
    // or goes on tapping as before, means what was there: such a tap does nothing. On a slow machine, too: what counts
    // is when the picture came and when the tap was made, not when their turn was.
    void ForgiveHaste(SceneObject& moving);
    // What was tapped gives way to the finger: the next tap there is meant for what lies below.
    void ForgetTap() { lastTap_.reset(); }
    // This finger came down for something else than what it touches: it may drag, but not tap.
    void TakeNoTap(int finger) { Find(finger).isMistaken = true; }
    // Whether a tap on its middle would act.
    bool CanTap(const SceneObject& thing) const;

private:
    struct Finger {
        int id = 0;
        Vector2 place;
        Ref<SceneObject> under;
        Ref<SceneObject> entered;  // whoever heard that the pointer came

        bool wasHeard = false;  // in this frame
        bool isDown = false, isDragging = false, hasPressedInterface = false, isMistaken = false;
        Vector2 pressPlace, lastDragPlace;
        int pressFrame = 0;
        double time = 0;  // when it did what is heard of now
        Ref<SceneObject> pressed;
        Ref<SceneObject> awaitsUp, awaitsClick, dragged;
        Ref<SceneObject> target;  // what the tap is meant for, if the finger is lifted there
    };

    void Run();
    void OnPictureSeen();
    Finger& Find(int id);
    void Look(Finger& finger, Vector2 place);
    void Press(Finger& finger);
    void Move(Finger& finger);
    void Release(Finger& finger);
    void CancelPress(Finger& finger);
    void CancelDrag(Finger& finger);
    bool GoesOnTapping(const Finger& finger) const;
    void Prolong(const Finger& finger);
    bool IsMistaken(const Finger& finger) const;
    // For a tap that was made at this time. `sinceFrame` leaves out what was there before.
    bool IsNews(const SceneObject& thing, double time, int sinceFrame = 0) const;
    PointerEvent EventOf(const Finger& finger) const;
    void OnSwitchedOff(SceneObject& object);

    struct Tap {
        Ref<SceneObject> target;
        std::string name;
        Vector2 place;
        int frame;
        double time;
        double until;  // whoever taps there before that goes on tapping
    };

    struct News {
        Ref<SceneObject> moving;
        int frame;
        double seenAt;
    };

    std::vector<Finger> fingers_;
    std::vector<News> news_;
    std::optional<Tap> lastTap_;
    bool isOverInterface_ = false;
};

}  // namespace hearth
