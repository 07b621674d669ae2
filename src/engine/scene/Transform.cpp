/*
 * Works out where things stand in the world from numbers kept relative to the parent. Placed
 * climbs to the root and comes back down, handing each level the parent's matrix and box; no
 * result is stored, so a change above shows at the next question. Rectangles add anchors: their
 * position and size depend on the parent's box, and the setters turn wanted values back into
 * anchored ones. Turns about x and y only shrink or mirror the flat picture, while z gives the
 * rotation.
 */
#include "engine/scene/Transform.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/base/Error.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

namespace {

constexpr float Radians = std::numbers::pi_v<float> / 180;

// A half turn about an axis shows the picture from behind: mirrored.
Vector2 SeenScale(Vector3 scale, Vector3 angles) {
    // An angle of 180 about y gives a cosine of -1 and mirrors the width; 60 degrees halves it.
    if (angles.y != 0) scale.x *= std::cos(angles.y * Radians);
    if (angles.x != 0) scale.y *= std::cos(angles.x * Radians);
    return scale.Flat();
}

// A parent scaled to 0 has no way back from world to local numbers; 0 keeps infinities out of the
// fields.
float Divided(float value, float by) {
    return by == 0 ? 0 : value / by;
}

}  // namespace

Matrix Matrix::Inverse() const {
    if (IsFlat()) return {0, 0, 0, 0, 0, 0};
    const float f = 1 / Determinant();
    Matrix inverse{d * f, -b * f, -c * f, a * f, 0, 0};
    // The move must be undone in the inverted scale and turn. For scale 2 and move (10, 4), the
    // inverse scales by 0.5 and moves by (-5, -2).
    const Vector2 moved = inverse.Apply({x, y});
    inverse.x = -moved.x;
    inverse.y = -moved.y;
    return inverse;
}

Box Box::Shared(const Box& other) const {
    const Vector2 low{std::max(min.x, other.min.x), std::max(min.y, other.min.y)};
    const Vector2 high{std::min(Max().x, other.Max().x), std::min(Max().y, other.Max().y)};
    // Boxes that don't meet give size 0, not a negative one: 0 to 10 and 20 to 30 yield an empty
    // range at 20.
    return {low, {std::max(high.x - low.x, 0.0f), std::max(high.y - low.y, 0.0f)}};
}

// The upright box around the turned one. A box of 100 by 40 turned by 90 degrees becomes 40 by 100
// about the moved center.
Box Box::Moved(const Matrix& by) const {
    const Vector2 center = by.Apply(Center());
    const Vector2 half{(std::abs(by.a) * size.x + std::abs(by.c) * size.y) / 2,
                       (std::abs(by.b) * size.x + std::abs(by.d) * size.y) / 2};
    return {center - half, half * 2};
}

const Transform* Transform::Parent() const {
    const SceneObject* parent = object_.Parent();
    return parent ? &parent->GetTransform() : nullptr;
}

void Transform::SetInWorld(const WorldPlace& place) {
    SetPosition(place.position);
    SetRotation(place.rotation);
    // World scale is the product along the chain, so a wanted 2 below a parent of 4 is stored as
    // 0.5.
    const Vector3 above = Parent() ? Parent()->WorldScale() : Vector3(1, 1, 1);
    scale_ = {Divided(place.scale.x, above.x), Divided(place.scale.y, above.y), Divided(place.scale.z, above.z)};
}

Matrix Transform::MatrixAt(Vector2 position) const {
    const Vector2 scale = SeenScale(scale_, angles_);
    if (angles_.z == 0) return {scale.x, 0, 0, scale.y, position.x, position.y};
    const float cosine = std::cos(angles_.z * Radians), sine = std::sin(angles_.z * Radians);
    return {cosine * scale.x, sine * scale.x, -sine * scale.y, cosine * scale.y, position.x, position.y};
}

Transform::Placement Transform::PlacedBelow(const Placement& parent) const {
    // Hands down an empty box, so for a rectangle below a plain transform the anchors add no size.
    return {parent.world * MatrixAt(position_.Flat()), {}};
}

Transform::Placement Transform::Placed() const {
    const Transform* parent = Parent();
    return PlacedBelow(parent ? parent->Placed() : Placement());
}

float Transform::Depth() const {
    const Transform* parent = Parent();
    if (!parent) return position_.z;
    // With z at 0 the climb for the parent's scale is spared. Otherwise z 5 below a parent at
    // depth 10 with scale 2 gives 20, and SetPosition reverses it.
    return parent->Depth() + (position_.z == 0 ? 0 : position_.z * parent->WorldScale().z);
}

Vector3 Transform::Position() const {
    const Matrix world = WorldMatrix();
    return {world.x, world.y, Depth()};
}

void Transform::SetPosition(Vector3 position) {
    const Transform* parent = Parent();
    if (!parent) return SetLocalPosition(position);
    SetLocalPosition({parent->WorldMatrix().Inverse().Apply(position.Flat()),
                      Divided(position.z - parent->Depth(), parent->WorldScale().z)});
}

float Transform::Rotation() const {
    const Transform* parent = Parent();
    return angles_.z + (parent ? parent->Rotation() : 0);
}

void Transform::SetRotation(float degrees) {
    const Transform* parent = Parent();
    // For 90 degrees in the world below a parent at 30, 60 is stored.
    angles_.z = degrees - (parent ? parent->Rotation() : 0);
}

Vector3 Transform::WorldScale() const {
    const Transform* parent = Parent();
    return parent ? parent->WorldScale() * scale_ : scale_;
}

namespace {

Box ParentBox(const Transform* parent) {
    const RectTransform* rect = parent ? parent->AsRect() : nullptr;
    return rect ? rect->LocalBox() : Box();
}

}  // namespace

Vector2 RectTransform::Size() const {
    const Vector2 stretch = anchorMax_ - anchorMin_;
    // With both anchors together the parent's size doesn't matter, and the climb through ParentBox
    // is spared.
    if (stretch.x == 0 && stretch.y == 0) return sizeDelta_;
    // Anchors at 0 and 1 in a parent 800 wide with a sizeDelta_ of -20 give a width of 780.
    return ParentBox(Parent()).size * stretch + sizeDelta_;
}

void RectTransform::SetSize(Vector2 size) {
    sizeDelta_ = size - ParentBox(Parent()).size * (anchorMax_ - anchorMin_);
}

Box RectTransform::LocalBox() const {
    const Vector2 size = Size();
    // The pivot is the origin of the local box: width 100 with pivot 0.5 reaches from -50 to 50.
    return {Vector2{} - size * pivot_, size};
}

Vector2 RectTransform::AnchorPoint(const Box& parent) const {
    // The pivot also chooses the point between the anchors. In a parent from -400 to 400, anchors
    // 0 and 0.5 with pivot 0.5 give -200.
    return parent.min + parent.size * (anchorMin_ + (anchorMax_ - anchorMin_) * pivot_);
}

Transform::Placement RectTransform::PlacedBelow(const Placement& parent) const {
    // The same sum as in Size, but with the box handed down, so Placed needn't climb again at each
    // level.
    const Vector2 size = parent.box.size * (anchorMax_ - anchorMin_) + sizeDelta_;
    return {parent.world * MatrixAt(AnchorPoint(parent.box) + position_.Flat()), {Vector2{} - size * pivot_, size}};
}

Vector3 RectTransform::LocalPosition() const {
    return {AnchorPoint(ParentBox(Parent())) + position_.Flat(), position_.z};
}

void RectTransform::SetLocalPosition(Vector3 position) {
    // position_ counts from the anchor point, so that point is taken off here and added again in
    // LocalPosition.
    position_ = {position.Flat() - AnchorPoint(ParentBox(Parent())), position.z};
}

void RectTransform::SetOffsets(Vector2 min, Vector2 max) {
    sizeDelta_ = max - min;
    SetAnchoredPosition(min + sizeDelta_ * pivot_);
}

void RectTransform::Stretch(float left, float bottom, float right, float top) {
    SetAnchors({0, 0}, {1, 1});
    // Margins point inwards, hence the minus signs. Left 10 and right 30 give a sizeDelta_ of -40
    // and, with pivot 0.5, an anchored x of -10.
    SetOffsets({left, bottom}, {-right, -top});
}

bool RectTransform::ContainsWorldPoint(Vector2 point) const {
    const auto [world, box] = Placed();
    // The inverse of a flat matrix sends every point to the origin, which may lie in the box, so
    // flatness is ruled out first.
    return !world.IsFlat() && box.Contains(world.Inverse().Apply(point));
}

void RectTransform::WorldCorners(Vector2 (&corners)[4]) const {
    const auto [world, box] = Placed();
    // The order is bottom left, top left, top right, bottom right, as seen before any turn or
    // mirroring.
    corners[0] = world.Apply(box.min);
    corners[1] = world.Apply({box.min.x, box.Max().y});
    corners[2] = world.Apply(box.Max());
    corners[3] = world.Apply({box.Max().x, box.min.y});
}

}  // namespace hearth
