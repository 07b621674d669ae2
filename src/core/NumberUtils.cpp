/*
 * Rounds, limits and packs numbers, adds them up, and intersects a line with a sphere. The
 * conversions to smaller types build on each other: toFixedShort and its way back make
 * roundToFixedShort, and the two 24-bit functions make truncateTo24Bits. No function keeps state,
 * so they can be called in any order.
 */
#include "core/NumberUtils.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <functional>

#include "engine/base/Error.h"
#include "engine/base/Text.h"

namespace hearth {

namespace NumberUtils {

namespace {

// 64 bits less the 24 that are kept.
constexpr int DroppedBits = 40;

}  // namespace

bool equalsWithin(double a, double b, double epsilon) {
    return std::abs(a - b) < epsilon;
}
bool isZero(double x) {
    return std::abs(x) < DOUBLE_EPSILON;
}
bool isZero(float x) {
    return std::abs(x) < FLOAT_EPSILON;
}

// NaN has no nearest whole number and becomes 0.
std::int64_t roundToLong(double x) {
    return std::isnan(x) ? 0 : std::llround(x);
}

double clamp(double x, double min, double max) {
    return x < min ? min : x > max ? max : x;
}

std::int32_t toInt(std::int64_t x) {
    return static_cast<std::int32_t>(std::clamp<std::int64_t>(x, INT32_MIN, INT32_MAX));
}
std::int32_t wholeProduct(float factor, std::int32_t count) {
    // Going through text gives the double nearest to the written decimal, not the float's own
    // value.
    const double product = ParseDouble(ToText(factor)).value_or(factor) * count;
    const double nearest = std::round(product);
    // Doubles miss whole numbers too: 0.29 times 100 comes out just below 29 and would be cut to
    // 28. Within a millionth the nearest whole number counts; otherwise the fraction goes, so 3.5
    // gives 3 and -3.5 gives -3.
    const double whole = equalsWithin(product, nearest, 1e-6) ? nearest : std::trunc(product);
    return std::isnan(whole) ? 0 : static_cast<std::int32_t>(clamp(whole, INT32_MIN, INT32_MAX));
}

std::int16_t toFixedShort(double x) {
    const double scaled = x * FIXED_SCALE;
    // The range is checked before rounding, so 3.27674, scaled to 32767.4, throws although it
    // would round to 32767. NaN passes both comparisons and ends as 0.
    if (scaled < INT16_MIN || scaled > INT16_MAX) throw ArgumentError(ToText(x));
    return static_cast<std::int16_t>(roundToLong(scaled));
}
double fromFixedShort(std::int16_t fixed) {
    return static_cast<double>(fixed) / FIXED_SCALE;
}
double roundToFixedShort(double x) {
    return fromFixedShort(toFixedShort(x));
}

double truncateTo24Bits(double x) {
    return unpack24Bits(packTo24Bits(x));
}
std::int32_t packTo24Bits(double x) {
    // 1.0 has the bits 0x3FF0000000000000 and packs to 0x3FF000. The lost bits are the lowest of
    // the fraction, so a number moves towards zero.
    return static_cast<std::int32_t>(std::bit_cast<std::uint64_t>(x) >> DroppedBits);
}
double unpack24Bits(std::int32_t packed) {
    return std::bit_cast<double>(static_cast<std::uint64_t>(packed) << DroppedBits);
}

double sum(std::span<const double> numbers) {
    return sum(numbers, std::identity());
}
double average(std::span<const double> numbers) {
    return average(numbers, std::identity());
}

}  // namespace NumberUtils

namespace IntersectionUtils {

std::vector<Vector3> lineSphereIntersections(Vector3 from, Vector3 to, Vector3 center, float radius) {
    const auto dot = [](Vector3 a, Vector3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; };
    // The line's point at `t` lies on the sphere where a·t² + b·t + c = 0.
    const Vector3 along = to - from;
    const float a = along.SquaredLength();
    const float b = 2 * (dot(along, from) - dot(along, center));
    const float c = center.SquaredLength() + from.SquaredLength() - 2 * dot(from, center) - radius * radius;
    const float discriminant = b * b - 4 * a * c;
    if (discriminant < 0) return {};

    const double root = std::sqrt(static_cast<double>(discriminant));
    const auto first = static_cast<float>((-b - root) / (2 * a));
    const auto second = static_cast<float>((-b + root) / (2 * a));
    // `t` is 0 at `from` and 1 at `to`; values outside that range are kept, as the line has no
    // ends.
    const auto point = [&](float t) { return to * t + from * (1 - t); };
    if (discriminant == 0) return {point(first)};
    // The middle is at t = 0.5. From x = 0 to 10 with a sphere of radius 1 around x = 4, `t` is
    // 0.3 and 0.5, so x = 5 comes before x = 3. At equal distance the larger `t` goes first.
    if (std::abs(first - 0.5f) < std::abs(second - 0.5f)) return {point(first), point(second)};
    return {point(second), point(first)};
}

}  // namespace IntersectionUtils

}  // namespace hearth
