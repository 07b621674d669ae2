#include "engine/base/Random.h"

#include <random>

namespace hearth {

Random& Random::Get() {
    static Random random;
    return random;
}

Random::Random() : state_(std::random_device{}()) {}

void Random::Seed(std::uint64_t seed) {
    state_ = seed;
}

// SplitMix64: small, fast, passes the usual test suites, and every seed is a good one.
std::uint64_t Random::Next() {
    std::uint64_t z = state_ += 0x9e3779b97f4a7c15u;
    z = (z ^ (z >> 30)) * 0xbf58476d1ce4e5b9u;
    z = (z ^ (z >> 27)) * 0x94d049bb133111ebu;
    return z ^ (z >> 31);
}

int Random::Int(int min, int max) {
    if (max <= min) return min;
    const auto range = static_cast<std::uint64_t>(static_cast<std::int64_t>(max) - min);
    // The high half of the product spreads 32 random bits evenly over the range.
    return static_cast<int>(min + static_cast<std::int64_t>(((Next() >> 32) * range) >> 32));
}

float Random::Float(float min, float max) {
    constexpr double steps = (1u << 24) - 1;
    return static_cast<float>(min + (static_cast<double>(max) - min) * (static_cast<double>(Next() >> 40) / steps));
}

Vector2 Random::InsideUnitCircle() {
    for (;;) {
        const Vector2 point{Float(-1, 1), Float(-1, 1)};
        if (point.SquaredLength() <= 1) return point;
    }
}

Vector3 Random::InsideUnitSphere() {
    for (;;) {
        const Vector3 point{Float(-1, 1), Float(-1, 1), Float(-1, 1)};
        if (point.SquaredLength() <= 1) return point;
    }
}

}  // namespace hearth
