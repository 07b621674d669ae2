/*
 * Turns the share of time that has passed into the share of the way. Ease takes a hand-drawn Curve
 * if it has one, passes linear time through, and otherwise works out family and form from the
 * position of its EaseKind. The order of that enum and the table of shapes therefore belong
 * together and must change together.
 */
#include "engine/frame/Ease.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace hearth {

namespace {

// With this value the curve t * t * ((Overshoot + 1) * t - Overshoot) dips to about -0.1 near t =
// 0.42 before it rises.
constexpr float Overshoot = 1.70158f;

using Shape = float (*)(float);

// Each family is one curve that starts calmly; the "out" form is that curve turned round, "in-out" one half of each.
Shape ShapeOf(int family) {
    // In the order of the families in EaseKind, beginning with sine.
    static constexpr Shape shapes[] = {
        [](float t) { return 1 - std::cos(t * std::numbers::pi_v<float> / 2); },
        [](float t) { return t * t; },
        [](float t) { return t * t * t; },
        [](float t) { return t * t * t * t; },
        [](float t) { return t <= 0 ? 0 : std::exp2(10 * (t - 1)); },
        [](float t) { return 1 - std::sqrt(std::max(0.0f, 1 - t * t)); },
        [](float t) { return t * t * ((Overshoot + 1) * t - Overshoot); },
        [](float t) {
            float u = 1 - t;  // a ball that comes to rest, told backwards
            float height;
            // Four arcs that meet at height 1. 7.5625 is 2.75 squared, so the first reaches 1 at u
            // = 1 / 2.75; the second, centred on 1.5 / 2.75, gives 0.25 + 0.75 = 1 at both its
            // ends.
            if (u < 1 / 2.75f) {
                height = 7.5625f * u * u;
            } else if (u < 2 / 2.75f) {
                u -= 1.5f / 2.75f;
                height = 7.5625f * u * u + 0.75f;
            } else if (u < 2.5f / 2.75f) {
                u -= 2.25f / 2.75f;
                height = 7.5625f * u * u + 0.9375f;
            } else {
                u -= 2.625f / 2.75f;
                height = 7.5625f * u * u + 0.984375f;
            }
            return 1 - height;
        },
    };
    return shapes[family];
}

}  // namespace

// Copies of this Ease share the one curve, which nobody can change through them.
Ease::Ease(Curve curve) : curve_(std::make_shared<const Curve>(std::move(curve))) {}

float Ease::operator()(float time) const {
    if (curve_) return curve_->At(time);
    // Linear isn't held within 0 and 1; the other kinds are, by the next two lines.
    if (kind_ == EaseKind::Linear) return time;
    if (time <= 0) return 0;
    if (time >= 1) return 1;
    // OutCubic is 8 in the enum, so index is 7: family 2, form 1. At time 0.5 that gives 1 - 0.5 *
    // 0.5 * 0.5 = 0.875.
    const int index = static_cast<int>(kind_) - 1;
    const Shape in = ShapeOf(index / 3);
    switch (index % 3) {
        case 0:
            return in(time);
        case 1:
            return 1 - in(1 - time);
        default:
            // Both halves reach 0.5 in the middle. InOutQuad at 0.75 is 1 - 0.25 / 2 = 0.875.
            return time < 0.5f ? in(2 * time) / 2 : 1 - in(2 - 2 * time) / 2;
    }
}

float Curve::At(float x) const {
    // Without points it is a straight line.
    if (points.empty()) return x;
    if (x <= points.front().x) return points.front().y;
    if (x >= points.back().x) return points.back().y;
    // The first point beyond x. The ends were dealt with above, so it has a neighbour before it,
    // and a.x <= x < b.x keeps the width above zero even where points share an x.
    const auto next =
        std::upper_bound(points.begin(), points.end(), x, [](float value, Vector2 p) { return value < p.x; });
    const Vector2 a = *(next - 1), b = *next;
    const auto slopeAt = [this](auto point) {
        // The slope runs from the neighbour before to the one after; an end point stands in for
        // the neighbour it lacks.
        const auto before = point == points.begin() ? point : point - 1;
        const auto after = point + 1 == points.end() ? point : point + 1;
        return after->x == before->x ? 0 : (after->y - before->y) / (after->x - before->x);
    };
    const float width = b.x - a.x, t = (x - a.x) / width;
    // Times the width, because t runs from 0 to 1 between the two points.
    const float slopeA = slopeAt(next - 1) * width, slopeB = slopeAt(next) * width;
    const float t2 = t * t, t3 = t2 * t;
    // A cubic Hermite curve. For (0, 0), (1, 1), (2, 0) at x = 0.5 the slopes are 1 and 0, which
    // gives 0.125 * 1 + 0.5 * 1 = 0.625.
    return (2 * t3 - 3 * t2 + 1) * a.y + (t3 - 2 * t2 + t) * slopeA + (3 * t2 - 2 * t3) * b.y + (t3 - t2) * slopeB;
}

}  // namespace hearth
