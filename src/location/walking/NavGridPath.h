#pragma once

#include <utility>
#include <vector>

#include "engine/base/Vector.h"

namespace hearth {

// The corners of a way through the home. None means that there is no way.
class NavGridPath {
public:
    NavGridPath() = default;
    explicit NavGridPath(std::vector<Vector3> corners) : corners_(std::move(corners)) {}
    static NavGridPath Straight(Vector3 from, Vector3 to) { return NavGridPath({from, to}); }
    static NavGridPath Join(NavGridPath first, const NavGridPath& second) {
        first.corners_.insert(first.corners_.end(), second.corners_.begin(), second.corners_.end());
        return first;
    }

    const std::vector<Vector3>& Corners() const { return corners_; }
    bool IsEmpty() const { return corners_.empty(); }
    bool HasCorners() const { return !corners_.empty(); }
    void Clear() { corners_.clear(); }

    template <class Visitor>
    void ForEachSegment(Visitor visitor) const {
        for (std::size_t i = 1; i < corners_.size(); ++i) visitor(corners_[i - 1], corners_[i]);
    }

private:
    std::vector<Vector3> corners_;
};

// Distances over the ground, whatever the heights.
namespace IsoPlaneMath {

constexpr float SqrPlaneDistance(Vector3 a, Vector3 b) {
    return (a - b).Flat().SquaredLength();
}

}  // namespace IsoPlaneMath

}  // namespace hearth
