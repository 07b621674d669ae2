/*
 * Lets a moving object push bubbles aside on touch, away from its own centre and harder the faster
 * it moves. SetKicking gives it a circular body that only detects touches, and OnFrame measures
 * its speed for Shove, which a dragged bubble uses too.
 */
#include "board/screen/bubbles/BubbleKicker.h"

#include <algorithm>

#include "board/screen/bubbles/BubbleFloatingCell.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

HEARTHFOLD_COMPONENT(BubbleKicker);

void BubbleKicker::SetKicking(bool isKicking, float radius) {
    SetEnabled(isKicking);
    // No body is created merely to be switched off.
    if (!isKicking && !Object().Get<PhysicsBody>()) return;
    const Ref<PhysicsBody> body = Object().GetOrAdd<PhysicsBody>();
    if (isKicking) body->SetShape(BodyShape::Circle, {radius * 2, radius * 2});
    body->SetSolid(false);  // the push alone moves them
    body->SetEnabled(isKicking);
}

void BubbleKicker::OnTouchBegun(PhysicsBody&, PhysicsBody& other) {
    const Ref<BubbleFloatingCell> bubble = other.Object().Get<BubbleFloatingCell>();
    if (IsEnabled() && bubble && !bubble->IsDisposed()) Shove(GetTransform().Position().Flat(), speed_, other);
}

void BubbleKicker::Shove(Vector2 from, float speed, PhysicsBody& bubble) {
    const Vector2 way = bubble.GetTransform().Position().Flat() - from;
    const float length = way.Length();
    if (length < 1e-5f) return;
    // A speed of 40 gives a force of 6; from about 134 on, MaxForce caps it at 20.
    bubble.Push(way * (std::min(BubbleFloatingCell::MaxForce, speed / 10 * 1.5f) / length));
}

void BubbleKicker::OnEnabled() {
    // Otherwise a jump made while disabled would count as speed.
    lastPosition_ = GetTransform().Position().Flat();
    speed_ = 0;
}

void BubbleKicker::OnFrame() {
    const Vector2 place = GetTransform().Position().Flat();
    speed_ = (place - lastPosition_).Length();
    lastPosition_ = place;
}

}  // namespace hearth
