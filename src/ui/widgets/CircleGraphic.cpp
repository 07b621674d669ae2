/*
 * Builds an ellipse, its surroundings or a ring as triangles, and tests taps against the same
 * shape by formula instead of by mesh. Both start from the local box, whose half size gives the
 * two radii, so a box that isn't square gives an ellipse.
 */
#include "ui/widgets/CircleGraphic.h"

#include <cmath>
#include <numbers>

#include "engine/content/ComponentType.h"
#include "engine/scene/Transform.h"

namespace hearth {

HEARTHFOLD_COMPONENT(CircleGraphic);

void CircleGraphic::BuildMesh(Mesh& mesh, float) {
    if (detail < 3) return;
    const Box box = Rect().LocalBox();
    const Vector2 center = box.Center(), radius = box.size * 0.5f;
    const Color8 color = GetColor();
    // Full circles outside of it are built from four corners, so their steps are a multiple of four.
    const int steps = mode == CircleMode::FillOutside ? (detail + 3) / 4 * 4 : detail;
    // A point on the rim, counted from the right side; `inset` moves it inwards for the inner edge
    // of a ring.
    const auto at = [&](int step, float inset) {
        const float angle = static_cast<float>(step) / static_cast<float>(steps) * 2 * std::numbers::pi_v<float>;
        return center + Vector2{(radius.x - inset) * std::cos(angle), (radius.y - inset) * std::sin(angle)};
    };

    if (mode == CircleMode::FillOutside) {
        const Vector2 low = box.min, high = box.Max();
        // These become vertices 0 to 3, in the order of the quarters, so `quarter` below is also
        // the index of its corner. With 64 steps, quarter 1 fans from the upper left corner over
        // steps 16 to 32.
        for (const Vector2 corner : {high, {low.x, high.y}, low, {high.x, low.y}}) mesh.Corner(corner, color);
        for (int quarter = 0; quarter < 4; ++quarter) {
            int last = mesh.Corner(at(quarter * steps / 4, 0), color);
            for (int i = 1; i <= steps / 4; ++i) {
                const int next = mesh.Corner(at(quarter * steps / 4 + i, 0), color);
                mesh.Triangle(quarter, last, next);
                last = next;
            }
        }
        return;
    }
    const bool isRing = mode == CircleMode::Edge;
    // The centre is vertex 0 and rim point i is 1 + i. A ring has no centre: its outer points are
    // 2 * i and its inner ones 2 * i + 1.
    if (!isRing) mesh.Corner(center, color);
    for (int i = 0; i < steps; ++i) {
        mesh.Corner(at(i, 0), color);
        if (isRing) mesh.Corner(at(i, edgeThickness), color);
    }
    for (int i = 0; i < steps; ++i) {
        // The last step joins the first: with 64 steps, 63 is followed by 0.
        const int next = (i + 1) % steps;
        if (isRing) {
            mesh.Triangle(2 * i, 2 * next, 2 * i + 1);
            mesh.Triangle(2 * next, 2 * next + 1, 2 * i + 1);
        } else {
            mesh.Triangle(0, 1 + i, 1 + next);
        }
    }
}

bool CircleGraphic::IsHit(Vector2 place) const {
    if (!Graphic::IsHit(place)) return false;
    const Box box = Rect().LocalBox();
    const Vector2 way = GetTransform().ToLocal(place) - box.Center(), radius = box.size * 0.5f;
    const auto isInside = [&](Vector2 half) {
        // A half size of zero or less holds nothing, which avoids dividing by zero and leaves a
        // very thick ring without a hole.
        return half.x > 0 && half.y > 0 && Vector2{way.x / half.x, way.y / half.y}.SquaredLength() <= 1;
    };
    if (mode == CircleMode::FillOutside) return !isInside(radius);
    // In a ring of radius 50 and thickness 10, a tap 45 from the centre hits, one at 30 falls into
    // the hole.
    return isInside(radius) &&
           (mode == CircleMode::FillInside || !isInside(radius - Vector2{edgeThickness, edgeThickness}));
}

}  // namespace hearth
