#pragma once

#include "engine/base/Vector.h"

namespace hearth {

// A box in the world's places, upright along x, y and z.
struct Box3 {
    Vector3 min, size;

    static Box3 Around(Vector3 middle, Vector3 size) { return {middle - size * 0.5f, size}; }

    Vector3 Max() const { return min + size; }
    Vector3 Middle() const { return min + size * 0.5f; }
    // Its borders included.
    bool Contains(Vector3 p) const {
        const Vector3 max = Max();
        return p.x >= min.x && p.y >= min.y && p.z >= min.z && p.x <= max.x && p.y <= max.y && p.z <= max.z;
    }
};

}  // namespace hearth
