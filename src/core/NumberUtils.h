#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/base/Vector.h"

namespace hearth {

namespace NumberUtils {

inline constexpr std::int16_t FIXED_SCALE = 10000;
inline constexpr double DOUBLE_EPSILON = 1e-7;
inline constexpr float FLOAT_EPSILON = 1e-5f;

bool equalsWithin(double a, double b, double epsilon);
bool isZero(double x);
bool isZero(float x);

// Halves go away from zero.
std::int64_t roundToLong(double x);
double clamp(double x, double min, double max);
// The nearest 32-bit number. Sums and products of counters are made in 64 bits and end here.
std::int32_t toInt(std::int64_t x);
// Their product without its fraction. The factor counts as it is written in a table: 0.7 times 60 is 42, though the
// float that comes next to 0.7 is a little less.
std::int32_t wholeProduct(float factor, std::int32_t count);

// Four decimals in 16 bits, from -3.2768 to 3.2767. Throws ArgumentError for a number outside.
std::int16_t toFixedShort(double x);
double fromFixedShort(std::int16_t fixed);
double roundToFixedShort(double x);

// The top 24 bits of a double: sign, exponent and 12 bits of the fraction.
double truncateTo24Bits(double x);
std::int32_t packTo24Bits(double x);
double unpack24Bits(std::int32_t packed);

// 0 for an empty list. The selector gives each element's number.
template <class List, class Selector>
double sum(const List& list, Selector selector) {
    double total = 0;
    for (const auto& element : list) total += selector(element);
    return total;
}
template <class List, class Selector>
double average(const List& list, Selector selector) {
    return std::size(list) == 0 ? 0 : sum(list, selector) / static_cast<double>(std::size(list));
}
double sum(std::span<const double> numbers);
double average(std::span<const double> numbers);

}  // namespace NumberUtils

namespace IntersectionUtils {

// Where the endless line through two points meets a sphere: none, one or two points, the one nearer to the middle
// between `from` and `to` first.
std::vector<Vector3> lineSphereIntersections(Vector3 from, Vector3 to, Vector3 center, float radius);

}  // namespace IntersectionUtils

}  // namespace hearth
