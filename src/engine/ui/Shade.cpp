#include "engine/ui/Shade.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/scene/Transform.h"

namespace hearth {

namespace {

constexpr int Steps = 64;      // around a round hole
constexpr float SoftEdge = 3;  // units over which the hole's rim fades

}  // namespace

Box Shade::HoleBox() const {
    if (!hole_) return {};
    const Transform::Placement hole = hole_->Placed();
    Box box = hole.box.Moved(GetTransform().WorldMatrix().Inverse() * hole.world);
    if (shape_ == HoleShape::Circle) {
        const float across = std::min(box.size.x, box.size.y);
        box = {box.Center() - Vector2{across, across} * 0.5f, {across, across}};
    }
    return box;
}

bool Shade::IsHit(Vector2 place) const {
    if (!Graphic::IsHit(place)) return false;
    const Box hole = HoleBox();
    if (hole.size.x <= 0 || hole.size.y <= 0) return true;
    const Vector2 point = GetTransform().ToLocal(place);
    if (shape_ == HoleShape::Rectangle) return !hole.Contains(point);
    const Vector2 way = point - hole.Center();
    return Vector2{way.x / hole.size.x, way.y / hole.size.y}.Length() > 0.5f;
}

// Rings of as many points as the hole has: its rim, clear; a little further out, dark; and the border of the rectangle.
void Shade::BuildMesh(Mesh& mesh, float) {
    const Box box = Rect().LocalBox(), hole = HoleBox();
    if (hole.size.x <= 0 || hole.size.y <= 0) return mesh.Quad(box, {}, GetColor());

    const Vector2 center = hole.Center(), half = hole.size * 0.5f;
    const Vector2 lower = box.min - center, upper = box.Max() - center;
    const int steps = shape_ == HoleShape::Rectangle ? 4 : Steps;
    const Color8 dark = GetColor(), clear = GetColor().WithAlpha(0);
    for (int i = 0; i < steps; ++i) {
        // Begins at a corner, so that the border's own corners are among the points.
        const float angle =
            (static_cast<float>(i) / static_cast<float>(steps) + 0.125f) * 2 * std::numbers::pi_v<float>;
        const Vector2 way{std::cos(angle), std::sin(angle)};
        const Vector2 square = way / std::max(std::abs(way.x), std::abs(way.y));
        const Vector2 round = shape_ == HoleShape::Rectangle ? square : way;
        mesh.Corner(center + half * round, clear);
        mesh.Corner(center + (half + Vector2{SoftEdge, SoftEdge}) * round, dark);
        mesh.Corner(center + Vector2{square.x * (square.x > 0 ? upper.x : -lower.x),
                                     square.y * (square.y > 0 ? upper.y : -lower.y)},
                    dark);
    }
    for (int i = 0; i < steps; ++i) {
        const int here = i * 3, next = (i + 1) % steps * 3;
        for (const int ring : {0, 1}) {
            mesh.Triangle(here + ring, here + ring + 1, next + ring + 1);
            mesh.Triangle(here + ring, next + ring + 1, next + ring);
        }
    }
}

}  // namespace hearth
