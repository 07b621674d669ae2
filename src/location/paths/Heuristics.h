#pragma once

#include <cmath>

#include "engine/base/Vector.h"
#include "location/paths/Cell.h"

namespace hearth {

// How far it is when one goes dx and dy, neither of them negative.
using Heuristic = float (*)(float dx, float dy);

namespace Heuristics {

// What a diagonal step costs more than a straight one.
inline constexpr float OctileFactor = 0.41421354f;

inline float Manhattan(float dx, float dy) {
    return dx + dy;
}
inline float Euclidean(float dx, float dy) {
    return std::sqrt(dx * dx + dy * dy);
}
// Straight and diagonal steps only.
inline float Octile(float dx, float dy) {
    return dx < dy ? dx * OctileFactor + dy : dy * OctileFactor + dx;
}
inline float Chebyshev(float dx, float dy) {
    return dx < dy ? dy : dx;
}

inline float Distance(Vector2 a, Vector2 b, Heuristic heuristic) {
    return heuristic(std::abs(a.x - b.x), std::abs(a.y - b.y));
}
inline float Distance(const Cell& a, const Cell& b, Heuristic heuristic) {
    return Distance(Vector2(a.x, a.y), Vector2(b.x, b.y), heuristic);
}

}  // namespace Heuristics

}  // namespace hearth
