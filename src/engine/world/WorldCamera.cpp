/*
 * Shows the part of the scene around a target and lets fingers and wheel move and zoom it. Each
 * frame first turns the pointer events into the list of fingers, then drags the view with them or,
 * when there are none, lets it glide on with the speed left by the last drag. The mappings between
 * scene and pixels rest on Middle(), which holds the view within the bounds, and on the half
 * height. Moving the view means moving the target, so it does nothing without one. Lifted fingers
 * leave the list at the end of the frame, after their last way has counted.
 */
#include "engine/world/WorldCamera.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Pointers.h"

namespace hearth {

namespace {

// Raised to the number of lines scrolled and multiplied with the half height: one line takes 700
// to 630, and negative lines step back.
constexpr float ZoomOfNotch = 0.9f;
constexpr float KeptPerSecond = 0.01f;  // of the speed: nine tenths are gone after half a second
// The fading speed never reaches zero by itself, so below this the glide ends.
constexpr float Stands = 5;             // units a second

// The middle of the fingers before and after, and how much farther apart they are.
struct Grip {
    Vector2 before, after;
    float spread = 1;
};

// Needs at least one finger, as it divides by their number. The spread compares the mean distances
// from the middle, so it works for more than two fingers as well.
template <class Fingers>
Grip GripOf(const Fingers& fingers) {
    Grip grip;
    const float share = 1 / static_cast<float>(fingers.size());
    for (const auto& finger : fingers) {
        grip.before += finger.before * share;
        grip.after += finger.now * share;
    }
    float before = 0, after = 0;
    for (const auto& finger : fingers) {
        before += (finger.before - grip.before).Length();
        after += (finger.now - grip.after).Length();
    }
    // A single finger is its own middle, with distance 0, and keeps the spread at 1. Two fingers
    // going from 100 to 200 apart have mean distances of 50 and 100, so the spread is 2.
    if (before > 1 && after > 1) grip.spread = after / before;
    return grip;
}

// As near to the value as the range allows; its middle when so much room is needed that nothing is free.
float Held(float value, float low, float high, float room) {
    // Bounds from -1000 to 1000 with room 700 leave -300 to 300 for the middle; from room 1000 on
    // it is 0. The check also keeps the limits of the clamp in order.
    return high - low <= 2 * room ? (low + high) / 2 : std::clamp(value, low + room, high - room);
}

}  // namespace

Vector2 WorldCamera::Middle() const {
    // Without a target the view rests on the middle of the bounds.
    const Vector2 wanted = target_ ? target_->Position().Flat() : (from_ + to_) * 0.5f, screen = Screen::Get().Size();
    return {Held(wanted.x, from_.x, to_.x, halfHeight_ * screen.x / screen.y),
            Held(wanted.y, from_.y, to_.y, halfHeight_)};
}

Matrix WorldCamera::SceneToPixels() const {
    const Vector2 screen = Screen::Get().Size(), middle = Middle();
    // Pixels for a unit: a screen 1400 high with a half height of 700 gives 1. The shift below
    // then puts Middle() at the centre of the screen.
    const float scale = screen.y / (2 * halfHeight_);
    return {scale, 0, 0, scale, screen.x / 2 - middle.x * scale, screen.y / 2 - middle.y * scale};
}

// The inverse of SceneToPixels(), so a change to one needs the same change in the other.
Vector2 WorldCamera::ToScene(Vector2 pixel) const {
    const Vector2 screen = Screen::Get().Size();
    return Middle() + (pixel - screen * 0.5f) * (2 * halfHeight_ / screen.y);
}

Box WorldCamera::View() const {
    const Vector2 screen = Screen::Get().Size(), size = screen * (2 * halfHeight_ / screen.y);
    return {Middle() - size * 0.5f, size};
}

float WorldCamera::PictureFineness() const {
    constexpr float Share = 0.87f;
    // Taken from the nearest zoom and not from the present one, so the result doesn't change while
    // the player zooms.
    return Share * Screen::Get().Size().y / (2 * nearest_);
}

float WorldCamera::Farthest() const {
    const Vector2 screen = Screen::Get().Size();
    // The overview is a width, so half of it is turned into a half height by the shape of the
    // screen: 3000 on a screen of 2000 by 1500 needs 1125.
    return std::max(farthest_, overview_ / 2 * screen.y / screen.x);
}

void WorldCamera::ZoomTo(float halfHeight, double seconds) {
    // Two zooms at once would both write the half height.
    zoom_.Stop();
    const float from = halfHeight_;
    zoom_ =
        Progress(*this, seconds, [this, from, halfHeight](float share) { halfHeight_ = Lerp(from, halfHeight, share); })
            .With(EaseKind::InOutSine)
            .Start();
}

void WorldCamera::OnFirstActive() {
    // Another shape of the screen can lower Farthest(); a view that is still within it keeps its
    // zoom.
    Screen::Get().Resized.Add({this, [this] {
                                   if (halfHeight_ > Farthest()) ZoomTo(Farthest(), 0);
                               }});
}

void WorldCamera::OnFrame() {
    const auto seconds = static_cast<float>(Clock::Get().UnscaledStep());
    ReadFingers();
    if (fingers_.empty())
        Glide(seconds);
    else
        Drag(seconds);
    std::erase_if(fingers_, [](const Finger& finger) { return !finger.isDown; });
}

void WorldCamera::ReadFingers() {
    // Forgets the fingers too: one that is still down when following begins again needs a new
    // press, as moves of unknown fingers are ignored.
    if (!followsFingers_) {
        fingers_.clear();
        wasDragged_ = false;
        speed_ = {};
        return;
    }
    // Done once before the events, so that several moves in one frame add up to a single way.
    for (Finger& finger : fingers_) finger.before = finger.now;
    using Kind = Input::PointerEvent::Kind;
    for (const Input::PointerEvent& event : Input::Get().PointerEvents()) {
        const auto finger = std::ranges::find(fingers_, event.finger, &Finger::id);
        if (event.kind == Kind::Scroll) {
            if (Pointers::Get().IsOverInterface()) continue;
            speed_ = {};
            ZoomBy(std::pow(ZoomOfNotch, event.lines), event.place);
        } else if (event.kind == Kind::Press) {
            // A finger whose release never arrived would otherwise stand in the list twice.
            if (finger != fingers_.end()) fingers_.erase(finger);
            if (Pointers::Get().HasPressedInterface(event.finger)) continue;
            // A finger that joins others doesn't turn their drag back into a tap.
            if (fingers_.empty()) wasDragged_ = false;
            fingers_.push_back({event.finger, event.place, event.place, event.place});
            speed_ = {};
        } else if (finger != fingers_.end() && finger->isDown) {  // let go, it may still move in this frame
            finger->isDown = event.kind == Kind::Move;
            if (event.kind != Kind::Cancel) finger->now = event.place;
        }
    }
}

void WorldCamera::Drag(float seconds) {
    float swiftShare = 1;
    if (!wasDragged_) {
        float farthest = 0;
        for (Finger& finger : fingers_) {
            farthest = std::max(farthest, (finger.now - finger.pressed).Length());
            // When the drag begins, the way up to the threshold is caught up, so the scene doesn't
            // lag behind the finger.
            finger.before = finger.pressed;  // on a slow machine it may have gone far by now
        }
        if (farthest < Pointers::DragBeginsAt) return;
        wasDragged_ = true;
        // The share scales just what enters the speed; the view itself goes the full way.
        swiftShare = Pointers::SwiftShare(farthest);
    }
    const Grip grip = GripOf(fingers_);
    // Before minus after, as the view goes against the fingers: 100 units to the right move it 100
    // to the left, and the scene stays under them.
    const Vector2 way = ToScene(grip.before) - ToScene(grip.after);
    MoveBy(way);
    // Fingers twice as far apart halve the half height. It comes after the move, when the middle
    // of the fingers already lies over its old point of the scene.
    if (grip.spread != 1) ZoomBy(1 / grip.spread, grip.after);
    speed_ = Pointers::DragSpeed(speed_, way * swiftShare, seconds);
}

void WorldCamera::Glide(float seconds) {
    if (speed_.Length() < Stands || !target_) return;
    // With no speed MoveBy() returns early; otherwise it would stop the very tween that leads the
    // view.
    if (Tweens::Get().IsRunning(*target_)) speed_ = {};  // somebody else leads the view now
    MoveBy(speed_ * seconds);
    // The power makes the fading independent of the frame rate: two frames of a quarter second
    // leave the same tenth as one of half a second.
    speed_ = speed_ * std::pow(KeptPerSecond, seconds);
}

// From where the view stands: the target may lie beyond the bounds.
void WorldCamera::MoveBy(Vector2 scene) {
    if (!target_ || scene == Vector2()) return;
    const Vector2 wanted = Middle() + scene;
    Tweens::Get().Stop(*target_);
    target_->SetPosition({wanted, target_->Position().z});
    // The second step reads the held middle back into the target. Otherwise it would run on beyond
    // the bounds, and dragging back would seem to do nothing at first.
    target_->SetPosition({Middle(), target_->Position().z});
}

void WorldCamera::ZoomBy(float factor, Vector2 pixel) {
    zoom_.Stop();
    const Vector2 there = ToScene(pixel);
    // Only the part beyond the usual farthest zoom draws the view to the middle. With 750 as usual
    // and 1125 as farthest, a step from 750 to 900 covers 150 of 375, so the view goes 0.4 of the
    // way sideways.
    const float before = std::max(halfHeight_, farthest_), farthest = Farthest();
    halfHeight_ = std::clamp(halfHeight_ * factor, nearest_, farthest);
    // The zoom has put another point under the pixel; this moves the view back by the difference,
    // as far as the bounds allow.
    MoveBy(there - ToScene(pixel));
    // Whoever steps back for the overview gets all of it, wherever they have looked before.
    if (halfHeight_ > before)
        MoveBy({((from_.x + to_.x) / 2 - Middle().x) * (halfHeight_ - before) / (farthest - before), 0});
}

}  // namespace hearth
