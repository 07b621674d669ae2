#pragma once

#include <span>
#include <vector>

#include "core/random/RandomUtils.h"

namespace hearth::ColliderSurfaceUtils {

using RandomUtils::GroundBox;

// Points on the ground (y = 0), one unit apart, at which something of that size has room: half of it away from the
// surface's edges, and clear of the obstacles. Both coordinates fall, z slowly and x quickly. The surface itself may
// stand among the obstacles.
std::vector<Vector3> GridPointsOnSurface(const GroundBox& surface, std::span<const GroundBox* const> obstacles,
                                         float cellSize);

// Whether the point lies on the surface or straight above or below it.
bool ContainsXZ(const GroundBox& surface, Vector3 point);

// The corners of what holds all the boxes. `min.y` is left as it is, and so is everything without a box.
void EncapsulateBounds(Vector3& min, Vector3& max, std::span<const GroundBox> boxes);

}  // namespace hearth::ColliderSurfaceUtils
