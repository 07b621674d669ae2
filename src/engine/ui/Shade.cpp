/*
 * Fills its rectangle with its colour except for up to two holes, which are clear and let the
 * pointer through. The holes are the boxes of other RectTransforms, converted anew at each call,
 * so IsHit follows them as they move. HasRoundHole decides for both IsHit and BuildMesh whether
 * there is one round hole or a grid around rectangles; the two have to agree, or taps would not
 * fit the picture. A hole without size counts as none.
 */
#include "engine/ui/Shade.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "engine/scene/Transform.h"

namespace hearth {

namespace {

constexpr float SoftEdge = 3;  // units over which the hole's rim fades

bool HasSize(const Box& box) {
    return box.size.x > 0 && box.size.y > 0;
}

}  // namespace

Box Shade::BoxOf(const Ref<RectTransform>& hole) const {
    if (!hole) return {};
    const Transform::Placement placed = hole->Placed();
    // From the hole's own units to the world's, and from there to those of this object.
    return placed.box.Moved(GetTransform().WorldMatrix().Inverse() * placed.world);
}

Box Shade::RoundHole() const {
    const Box box = BoxOf(hole_);
    if (shape_ != HoleShape::Circle) return box;
    // A circle takes the shorter side: a box of 100 by 60 gives one 60 across, around the same
    // center. Other shapes keep the box, which the round mesh fills with an ellipse.
    const float across = std::min(box.size.x, box.size.y);
    return {box.Center() - Vector2{across, across} * 0.5f, {across, across}};
}

bool Shade::HasRoundHole() const {
    // A second hole with a size turns both into rectangles, whatever the shape says.
    return shape_ != HoleShape::Rectangle && HasSize(BoxOf(hole_)) && !HasSize(BoxOf(otherHole_));
}

bool Shade::IsHit(Vector2 place) const {
    if (!Graphic::IsHit(place)) return false;
    const Vector2 point = GetTransform().ToLocal(place);
    if (!HasRoundHole())
        return std::ranges::none_of(std::array{BoxOf(hole_), BoxOf(otherHole_)},
                                    [&](const Box& hole) { return HasSize(hole) && hole.Contains(point); });
    const Box hole = RoundHole();
    const Vector2 way = point - hole.Center();
    // Divided by the whole size, the rim lies at 0.5: in a hole 100 wide, a point 40 to the right
    // of the center gives 0.4 and goes through. HasRoundHole has made sure that neither side is
    // zero.
    return Vector2{way.x / hole.size.x, way.y / hole.size.y}.Length() > 0.5f;
}

// Rectangles: a grid whose lines lie along the rims of the holes and a little further out, where it is dark again.
void Shade::BuildMesh(Mesh& mesh, float) {
    if (HasRoundHole()) return BuildAroundRound(mesh);
    const Box all = Rect().LocalBox();
    std::vector<Box> holes;
    std::vector<float> columns{all.min.x, all.Max().x}, rows{all.min.y, all.Max().y};
    for (const Box& hole : {BoxOf(hole_), BoxOf(otherHole_)}) {
        if (!HasSize(hole)) continue;
        holes.push_back(hole);
        // One hole adds four lines each way, which with the border makes 6 by 6 corners.
        for (const float edge : {SoftEdge, 0.0f}) {
            columns.insert(columns.end(), {hole.min.x - edge, hole.Max().x + edge});
            rows.insert(rows.end(), {hole.min.y - edge, hole.Max().y + edge});
        }
    }
    const auto sort = [](std::vector<float>& lines, float low, float high) {
        // Parts of a hole beyond the rectangle are cut off; lines that fall together there give
        // cells without area.
        for (float& line : lines) line = std::clamp(line, low, high);
        std::ranges::sort(lines);
    };
    sort(columns, all.min.x, all.Max().x), sort(rows, all.min.y, all.Max().y);

    const auto isClear = [&](Vector2 place) {
        return std::ranges::any_of(holes, [&](const Box& hole) { return hole.Contains(place); });
    };
    for (const float y : rows)
        for (const float x : columns) mesh.Corner({x, y}, isClear({x, y}) ? GetColor().WithAlpha(0) : GetColor());
    const int across = static_cast<int>(columns.size());
    for (std::size_t row = 1; row < rows.size(); ++row)
        for (std::size_t column = 1; column < columns.size(); ++column) {
            // The cell's middle decides, because cells beside a hole have corners on its rim as
            // well.
            if (isClear({(columns[column - 1] + columns[column]) / 2, (rows[row - 1] + rows[row]) / 2})) continue;
            // Corners lie row by row. With 6 across, the first cell has upper 7 and lower 1, which
            // gives the triangles 0, 1, 7 and 0, 7, 6.
            const int upper = static_cast<int>(row) * across + static_cast<int>(column), lower = upper - across;
            mesh.Triangle(lower - 1, lower, upper);
            mesh.Triangle(lower - 1, upper, upper - 1);
        }
}

// Rings of as many points as the hole has: its rim, clear; a little further out, dark; and the border of the rectangle.
void Shade::BuildAroundRound(Mesh& mesh) const {
    constexpr int Steps = 64;
    const Box box = Rect().LocalBox(), hole = RoundHole();
    const Vector2 center = hole.Center(), half = hole.size * 0.5f;
    const Vector2 lower = box.min - center, upper = box.Max() - center;
    const Color8 dark = GetColor(), clear = GetColor().WithAlpha(0);
    for (int i = 0; i < Steps; ++i) {
        // Begins at a corner, so that the border's own corners are among the points.
        const float angle =
            (static_cast<float>(i) / static_cast<float>(Steps) + 0.125f) * 2 * std::numbers::pi_v<float>;
        const Vector2 way{std::cos(angle), std::sin(angle)};
        // Stretched until the longer part is 1, which puts the point on a square: 45 degrees gives
        // (1, 1). Each side is then scaled by its own distance, as the hole need not be in the
        // middle.
        const Vector2 square = way / std::max(std::abs(way.x), std::abs(way.y));
        mesh.Corner(center + half * way, clear);
        mesh.Corner(center + (half + Vector2{SoftEdge, SoftEdge}) * way, dark);
        mesh.Corner(center + Vector2{square.x * (square.x > 0 ? upper.x : -lower.x),
                                     square.y * (square.y > 0 ? upper.y : -lower.y)},
                    dark);
    }
    for (int i = 0; i < Steps; ++i) {
        // Each step has three points, from the rim outwards. The remainder closes the ring: after
        // step 63 comes point 0 again.
        const int here = i * 3, next = (i + 1) % Steps * 3;
        for (const int ring : {0, 1}) {
            mesh.Triangle(here + ring, here + ring + 1, next + ring + 1);
            mesh.Triangle(here + ring, next + ring + 1, next + ring);
        }
    }
}

}  // namespace hearth
