/*
 * Works out where things fit on boxes whose sides run along the axes. Each function takes a box's
 * middle from CenterOf and reaches out from it by `halfSize`; no rotation is taken into account.
 * Nothing is kept between calls.
 */
#include "core/ColliderSurfaceUtils.h"

#include <algorithm>
#include <cmath>

namespace hearth {

namespace {

Vector3 CenterOf(const RandomUtils::GroundBox& box) {
    return box.position + box.localCenter * box.localScale;
}

}  // namespace

std::vector<Vector3> ColliderSurfaceUtils::GridPointsOnSurface(const GroundBox& surface,
                                                               std::span<const GroundBox* const> obstacles,
                                                               float cellSize) {
    const Vector3 center = CenterOf(surface);
    // A surface narrower than a cell gives a negative half here, so the loop over that axis never
    // runs and the result is empty.
    const float halfX = surface.halfSize.x - cellSize / 2, halfZ = surface.halfSize.z - cellSize / 2;
    const auto isInTheWay = [&](const GroundBox* obstacle, float x, float z) {
        // The point is at y = 0, so an obstacle that ends above the ground, say with its middle at
        // 1 and a half height of 0.5, blocks nothing. The surface is told apart by its address: a
        // copy of it would count as an obstacle.
        const Vector3 way = CenterOf(*obstacle) - Vector3(x, 0, z), half = obstacle->halfSize;
        return obstacle != &surface && std::abs(way.x) <= half.x + cellSize / 4 && std::abs(way.y) <= half.y &&
               std::abs(way.z) <= half.z + cellSize / 4;
    };
    std::vector<Vector3> points;
    for (float z = center.z + halfZ; z >= center.z - halfZ; --z)
        for (float x = center.x + halfX; x >= center.x - halfX; --x)
            if (std::ranges::none_of(obstacles, [&](const GroundBox* obstacle) { return isInTheWay(obstacle, x, z); }))
                points.push_back({x, 0, z});
    return points;
}

bool ColliderSurfaceUtils::ContainsXZ(const GroundBox& surface, Vector3 point) {
    const Vector3 way = point - CenterOf(surface);
    return std::abs(way.x) <= surface.halfSize.x && std::abs(way.z) <= surface.halfSize.z;
}

void ColliderSurfaceUtils::EncapsulateBounds(Vector3& min, Vector3& max, std::span<const GroundBox> boxes) {
    for (std::size_t i = 0; i < boxes.size(); ++i) {
        const Vector3 low = CenterOf(boxes[i]) - boxes[i].halfSize, high = CenterOf(boxes[i]) + boxes[i].halfSize;
        // The first box replaces what the caller passed in; later ones only widen it.
        min = {i == 0 ? low.x : std::min(min.x, low.x), min.y, i == 0 ? low.z : std::min(min.z, low.z)};
        max = i == 0 ? high : Vector3(std::max(max.x, high.x), std::max(max.y, high.y), std::max(max.z, high.z));
    }
}

}  // namespace hearth
