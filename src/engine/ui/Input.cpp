#include "engine/ui/Input.h"

#include <algorithm>
#include <utility>

#include "engine/base/Clock.h"
#include "engine/frame/Engine.h"

namespace hearth {

Input::Input() : lookedAt_(Clock::Get().RealTime()) {
    Engine::Get().At(Phase::Input, [this] { BeginFrame(); });
}

Input& Input::Get() {
    return Engine::Part<Input>();
}

void Input::MovePointer(int finger, Vector2 place) {
    waiting_.push_back({PointerEvent::Kind::Move, finger, place});
}
void Input::PressPointer(int finger, Vector2 place) {
    waiting_.push_back({PointerEvent::Kind::Press, finger, place});
}
void Input::ReleasePointer(int finger, Vector2 place) {
    waiting_.push_back({PointerEvent::Kind::Release, finger, place});
}
void Input::CancelPointer(int finger) {
    std::erase_if(waiting_, [finger](const PointerEvent& event) { return event.finger == finger; });
    waiting_.push_back({PointerEvent::Kind::Cancel, finger, {}});
}
void Input::Scroll(Vector2 place, float lines) {
    waiting_.push_back({PointerEvent::Kind::Scroll, 0, place, lines});
}
void Input::PressKey(Key key) {
    waitingKeys_.push_back(key);
}
void Input::Type(std::string_view text) {
    waitingText_ += text;
}

bool Input::WasKeyPressed(Key key) const {
    return std::find(keys_.begin(), keys_.end(), key) != keys_.end();
}

void Input::BeginFrame() {
    using Kind = PointerEvent::Kind;
    events_.clear();
    wasPressed_ = wasReleased_ = false;

    // What is new came since the last look. On a slow machine that was long ago, and nobody says when it came.
    constexpr double LongestDelay = 0.1, Asleep = 60;
    const double now = Clock::Get().RealTime();
    // The machine has slept under a finger, which may lie on a price: it has let go long ago, nobody knows where.
    if (isDown_ && now - lookedAt_ >= Asleep)
        waiting_.insert(waiting_.begin(), {PointerEvent::Kind::Cancel, primary_, {}});
    const double time = std::min(now, std::exchange(lookedAt_, now) + LongestDelay);
    for (PointerEvent& event : waiting_)
        if (event.time == 0) event.time = time;

    // A finger that was pressed or released has had its turn: all that it did after that waits for the next frame.
    const auto hadItsTurn = [this](int finger) {
        return std::any_of(events_.begin(), events_.end(), [finger](const PointerEvent& earlier) {
            return earlier.finger == finger && (earlier.kind == Kind::Press || earlier.kind == Kind::Release);
        });
    };
    std::erase_if(waiting_, [&](const PointerEvent& event) {
        if (hadItsTurn(event.finger)) return false;
        events_.push_back(event);
        return true;
    });

    for (const PointerEvent& event : events_) {
        if (event.kind == Kind::Press && !isDown_) {
            primary_ = event.finger;
            isDown_ = wasPressed_ = true;
        }
        if (event.finger != primary_ && isDown_) continue;
        if (event.kind == Kind::Cancel) {
            isDown_ = false;
            continue;
        }
        place_ = event.place;
        if (event.kind != Kind::Release || !isDown_) continue;
        isDown_ = false;
        wasReleased_ = true;
    }

    keys_.swap(waitingKeys_);
    waitingKeys_.clear();
    text_.swap(waitingText_);
    waitingText_.clear();
}

}  // namespace hearth
