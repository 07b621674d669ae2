#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/Clock.h"
#include "engine/base/Guard.h"
#include "engine/ui/Pointers.h"

namespace hearth {

namespace {

constexpr float WheelStep = 150;         // units for a notch
constexpr float KeptPerSecond = 0.135f;  // of its speed, by a content that rolls on
constexpr float ComesBackIn = 0.1f;      // seconds, roughly
constexpr float Stands = 1;              // units a second that nobody sees

// The further beyond its end, the less a content follows the finger; it never leaves the view.
float GivingWay(float beyond, float view) {
    return (1 - 1 / (std::abs(beyond) * 0.55f / view + 1)) * view * (beyond < 0 ? -1.0f : 1.0f);
}

// How far the content has to move so that no room is left on one side while some of it is hidden on the other.
float Overshoot(float min, float max, float viewMin, float viewMax, bool sticksToMax) {
    if (max - min <= viewMax - viewMin) return sticksToMax ? viewMax - max : viewMin - min;
    if (min > viewMin) return viewMin - min;
    return max < viewMax ? viewMax - max : 0;
}

}  // namespace

Box ScrollView::ContentBox() const {
    const Transform::Placement content = content_->Placed();
    return content.box.Moved(Viewport().WorldMatrix().Inverse() * content.world);
}

Vector2 ScrollView::Overshoot(const Box& content) const {
    if (movement_ == ScrollMovement::Free) return {};
    const Box view = Viewport().LocalBox();
    return {isHorizontal_ ? hearth::Overshoot(content.min.x, content.Max().x, view.min.x, view.Max().x, false) : 0,
            isVertical_ ? hearth::Overshoot(content.min.y, content.Max().y, view.min.y, view.Max().y, true) : 0};
}

// By so much in the viewport's units, which are those of the content's parent but for scales in between.
void ScrollView::Move(Vector2 by) {
    const Vector2 corner = Viewport().ToWorld(by) - Viewport().ToWorld({});
    content_->SetPosition(content_->Position() + Vector3(corner));
}

Vector2 ScrollView::Place() const {
    if (!content_) return {0, 1};
    const Box content = ContentBox(), view = Viewport().LocalBox();
    const Vector2 hidden = content.size - view.size;
    return {hidden.x > 0.01f ? (view.min.x - content.min.x) / hidden.x : 0,
            hidden.y > 0.01f ? (view.min.y - content.min.y) / hidden.y : 1};
}

void ScrollView::SetPlace(Vector2 place) {
    if (!content_) return;
    const Box content = ContentBox(), view = Viewport().LocalBox();
    const Vector2 hidden = content.size - view.size;
    const Vector2 corner = view.min - hidden * place;
    StopMoving();
    Move({hidden.x > 0.01f ? corner.x - content.min.x : 0, hidden.y > 0.01f ? corner.y - content.min.y : 0});
}

// The touch that stops it was not for what happened to come there, which may cost something.
void ScrollView::OnDragExpected(const PointerEvent& event) {
    if (velocity_.Length() > readableSpeed_) Pointers::Get().TakeNoTap(event.finger);
    StopMoving();
}

void ScrollView::OnBeginDrag(const PointerEvent& event) {
    if (!IsActiveAndEnabled() || !content_) return;
    // On a slow machine the finger may have gone far by now. Under a second finger the content has moved meanwhile.
    grabbedAt_ = Viewport().ToLocal(IsDragged() ? event.place : event.pressPlace);
    grabbedContent_ = lastCorner_ = ContentBox().min;
    finger_ = event.finger;
    StopMoving();
    swiftShare_ = Pointers::SwiftShare(event.moved.Length());
}

void ScrollView::OnDrag(const PointerEvent& event) {
    if (event.finger != finger_ || !content_) return;
    Box content = ContentBox();
    const Vector2 way = Viewport().ToLocal(event.place) - grabbedAt_, old = content.min;
    if (isHorizontal_) content.min.x = grabbedContent_.x + way.x;
    if (isVertical_) content.min.y = grabbedContent_.y + way.y;
    const Vector2 back = Overshoot(content), view = Viewport().LocalBox().size;
    content.min += back;
    if (movement_ == ScrollMovement::Elastic) {
        if (back.x != 0) content.min.x -= GivingWay(back.x, view.x);
        if (back.y != 0) content.min.y -= GivingWay(back.y, view.y);
    }
    Move(content.min - old);
}

void ScrollView::OnEndDrag(const PointerEvent& event) {
    if (event.finger == finger_) finger_ = PointerEvent::NoFinger;
}

void ScrollView::OnScroll(const PointerEvent& event) {
    if (!content_) return;
    StopMoving();
    Box content = ContentBox();
    const Vector2 old = content.min;
    if (isVertical_)
        content.min.y -= event.lines * WheelStep;
    else
        content.min.x += event.lines * WheelStep;
    if (movement_ != ScrollMovement::Free) content.min += Overshoot(content);
    Move(content.min - old);
}

void ScrollView::OnDisabled() {
    finger_ = PointerEvent::NoFinger;
    swiftShare_.reset();
    StopMoving();
}

void ScrollView::OnLateFrame() {
    if (!content_) return;
    const auto step = static_cast<float>(Clock::Get().UnscaledStep());
    const Box content = ContentBox();
    if (IsDragged() || swiftShare_) {  // a flick may be over in the frame in which it began
        const Vector2 way = (content.min - lastCorner_) * std::exchange(swiftShare_, {}).value_or(1);
        velocity_ = Pointers::DragSpeed(velocity_, way, step);
        lastCorner_ = content.min;
        if (!hasInertia_) StopMoving();
    } else if (step > 0) {
        Vector2 way;
        const Vector2 back = Overshoot(content);
        const auto roll = [&](float& speed, float overshoot) {
            if (overshoot != 0) {
                speed = 0;
                if (movement_ == ScrollMovement::Clamped || std::abs(overshoot) < 0.5f) return overshoot;
                return overshoot * (1 - std::exp(-step / ComesBackIn));
            }
            speed *= std::pow(KeptPerSecond, step);
            if (std::abs(speed) < Stands) speed = 0;
            return speed * step;
        };
        way.x = roll(velocity_.x, back.x);
        way.y = roll(velocity_.y, back.y);
        if (way.x != 0 || way.y != 0) {
            // What rolls against a hard end stops there.
            if (movement_ == ScrollMovement::Clamped) way += Overshoot({content.min + way, content.size});
            Move(way);
        }
    }
    const Vector2 place = Place();
    const bool hasMoved = lastPlace_ && *lastPlace_ != place;
    lastPlace_ = place;
    if (!hasMoved) return;
    Guard([&] { onScroll_(place); }, [&] { return Path(); });
    Guard([&] { Scrolled.RaiseStrict(place); }, [&] { return Path(); });
}

}  // namespace hearth
