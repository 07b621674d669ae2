#pragma once

#include <algorithm>
#include <optional>

#include "engine/base/Vector.h"

namespace hearth {

// A box in the world's places, upright along x, y and z.
struct Box3 {
    Vector3 min, size;

    static Box3 Around(Vector3 middle, Vector3 size) { return {middle - size * 0.5f, size}; }

    Vector3 Max() const { return min + size; }
    Vector3 Middle() const { return min + size * 0.5f; }
    bool operator==(const Box3&) const = default;
    // Its borders included.
    bool Contains(Vector3 p) const {
        const Vector3 max = Max();
        return p.x >= min.x && p.y >= min.y && p.z >= min.z && p.x <= max.x && p.y <= max.y && p.z <= max.z;
    }
    // What lies in both: flat where they only touch, none when they are apart.
    std::optional<Box3> Shared(const Box3& other) const {
        const Vector3 a = Max(), b = other.Max();
        const Vector3 low{std::max(min.x, other.min.x), std::max(min.y, other.min.y), std::max(min.z, other.min.z)};
        const Vector3 high{std::min(a.x, b.x), std::min(a.y, b.y), std::min(a.z, b.z)};
        if (low.x > high.x || low.y > high.y || low.z > high.z) return std::nullopt;
        return Box3{low, high - low};
    }
};

}  // namespace hearth
