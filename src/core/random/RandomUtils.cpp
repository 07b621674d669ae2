/*
 * Turns plain draws from RANDOM into integers with gaps, signs, chance rounding and points on the
 * ground.
 */
#include "core/random/RandomUtils.h"

#include <cmath>

namespace hearth::RandomUtils {

namespace {

constexpr int MostDraws = 100;

}  // namespace

// `excluded` must be ascending, without duplicates and within the range, and must leave a value
// free. For 1 to 5 without 2 and 4 it draws 1 to 3 and steps over each hole reached: 1 stays 1, 2
// becomes 3, 3 becomes 5.
std::int32_t randomIntExcluding(std::int32_t min, std::int32_t max, const std::vector<std::int32_t>& excluded) {
    std::int32_t value = RANDOM.Int(min, max - static_cast<std::int32_t>(excluded.size()) + 1);
    for (const std::int32_t hole : excluded) {
        if (value < hole) break;
        ++value;
    }
    return value;
}

float nextSignedUnit() {
    return static_cast<float>(RANDOM.Unit()) * 2 - 1;
}

int randomSign() {
    return RANDOM.Int(0, 2) * 2 - 1;
}

// Right on average: 2.3 gives 3 in about 30% of calls, and -1.25 gives -1 in about 75%.
int roundRandomly(float x) {
    const float whole = std::floor(x);
    return static_cast<int>(whole) + (x - whole > RANDOM.Value());
}

Vector3 randomPointBetween(Vector3 a, Vector3 b) {
    return Lerp(a, b, RANDOM.Value());
}

Vector3 randomPointInRing(float minRadius, float maxRadius) {
    const Vector2 point = RANDOM.InsideUnitCircle();
    const float length = point.Length();
    // Avoids dividing by a length near zero.
    const Vector3 direction = length > 1e-5f ? point / length : Vector2();
    return randomPointBetween(direction * minRadius, direction * maxRadius);
}

Vector3 randomGroundPointAround(Vector3 center, float minimum, float maxRadius) {
    minimum = minimum < 0.01f ? 0.01f : std::min(minimum, maxRadius);
    const float radius = std::max(minimum, maxRadius);
    for (int i = 0; i < MostDraws; ++i) {
        const Vector3 offset = RANDOM.InsideUnitSphere() * radius;
        const Vector3 point(center.x + offset.x, 0, center.z + offset.z);
        if ((point - center).SquaredLength() >= minimum) return point;
    }
    // The draws are limited because a minimum close to the radius may hardly ever be met; this
    // point on the rim ends the search.
    return {center.x + radius, 0, center.z};
}

Vector3 randomGroundPointInBox(const GroundBox& box, float margin) {
    const Vector3 center = box.position + box.localCenter * box.localScale;
    // The margin comes off both sides: half size 5 and margin 1 around 10 give 6 to 14.
    const float halfX = box.halfSize.x - margin, halfZ = box.halfSize.z - margin;
    const float x = RANDOM.Float(center.x - halfX, center.x + halfX);
    return {x, 0, RANDOM.Float(center.z - halfZ, center.z + halfZ)};
}

}  // namespace hearth::RandomUtils
