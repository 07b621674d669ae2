#pragma once

#include <deque>
#include <string>
#include <vector>

#include "engine/base/Vector.h"

namespace hearth {

enum class Key { Back, Enter, Backspace, Delete, Left, Right, Home, End };

// What the player does: with a mouse, fingers and keys in the window, or by a script. Places are pixels of the logical
// screen, from its lower left. What comes between two frames waits its turn: a frame takes at most one press or release
// of each finger, so that a quick tap is never lost.
class Input {
public:
    Input();
    static Input& Get();

    // From the window or a script. A mouse is finger 0.
    void MovePointer(int finger, Vector2 place);
    void PressPointer(int finger, Vector2 place);
    void ReleasePointer(int finger, Vector2 place);
    // What it has done since it came down counts for nothing, nor does what still waits its turn.
    void CancelPointer(int finger);
    void Scroll(Vector2 place, float lines);
    void PressKey(Key key);
    void Type(std::string_view text);  // UTF-8

    // What this frame found. The primary pointer is the first finger on the screen, else the mouse.
    Vector2 PointerPlace() const { return place_; }
    int PrimaryFinger() const { return primary_; }
    bool IsPointerDown() const { return isDown_; }
    bool WasPointerPressed() const { return wasPressed_; }
    bool WasPointerReleased() const { return wasReleased_; }
    bool WasKeyPressed(Key key) const;
    bool WasAnythingPressed() const { return wasPressed_ || !keys_.empty(); }

    struct PointerEvent {
        enum class Kind { Move, Press, Release, Scroll, Cancel } kind;
        int finger;
        Vector2 place;
        float lines = 0;
        double time = 0;  // of Clock::RealTime, when it was made; it may have waited since
    };
    const std::vector<PointerEvent>& PointerEvents() const { return events_; }
    const std::vector<Key>& Keys() const { return keys_; }
    const std::string& TypedText() const { return text_; }

private:
    void BeginFrame();

    std::deque<PointerEvent> waiting_;
    std::vector<Key> waitingKeys_;
    std::string waitingText_;
    double lookedAt_;  // the last time

    std::vector<PointerEvent> events_;
    std::vector<Key> keys_;
    std::string text_;
    Vector2 place_;
    int primary_ = 0;  // the finger that counts as the pointer
    bool isDown_ = false, wasPressed_ = false, wasReleased_ = false;
};

}  // namespace hearth
