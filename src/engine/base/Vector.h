/*
 * Small value types for points and offsets in two and three dimensions, with arithmetic that works
 * part by part. The binary operators take their operands by value and return new vectors, and +=
 * and -= are built on them, so both forms give the same result. Lerp needs just +, - and * by a
 * float, so it takes vectors and plain floats alike.
 */
#pragma once

#include <cmath>

namespace hearth {

// Two points count as equal when they are closer than 0.00001.
struct Vector2 {
    float x = 0, y = 0;

    constexpr float SquaredLength() const { return x * x + y * y; }
    float Length() const { return std::sqrt(SquaredLength()); }

    friend constexpr Vector2 operator+(Vector2 a, Vector2 b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Vector2 operator-(Vector2 a, Vector2 b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr Vector2 operator*(Vector2 a, float factor) { return {a.x * factor, a.y * factor}; }
    // Multiplies part by part, so it is neither a dot nor a cross product: (2, 3) * (4, 5) is (8,
    // 15).
    friend constexpr Vector2 operator*(Vector2 a, Vector2 b) { return {a.x * b.x, a.y * b.y}; }
    friend constexpr Vector2 operator/(Vector2 a, float divisor) { return {a.x / divisor, a.y / divisor}; }
    constexpr Vector2& operator+=(Vector2 other) { return *this = *this + other; }
    constexpr Vector2& operator-=(Vector2 other) { return *this = *this - other; }
    // Compares squares to spare the root: 1e-10 is 0.00001 squared. Such equality does not carry
    // over: a may equal b and b equal c while a differs from c.
    friend constexpr bool operator==(Vector2 a, Vector2 b) { return (a - b).SquaredLength() < 1e-10f; }
};

struct Vector3 {
    float x = 0, y = 0, z = 0;

    constexpr Vector3() = default;
    constexpr Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    // Not explicit, so a Vector2 can be passed where a Vector3 is wanted, with z at 0.
    constexpr Vector3(Vector2 flat, float z = 0) : x(flat.x), y(flat.y), z(z) {}

    constexpr Vector2 Flat() const { return {x, y}; }
    constexpr float SquaredLength() const { return x * x + y * y + z * z; }
    float Length() const { return std::sqrt(SquaredLength()); }

    friend constexpr Vector3 operator+(Vector3 a, Vector3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend constexpr Vector3 operator-(Vector3 a, Vector3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend constexpr Vector3 operator*(Vector3 a, float factor) { return {a.x * factor, a.y * factor, a.z * factor}; }
    friend constexpr Vector3 operator*(Vector3 a, Vector3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
    friend constexpr Vector3 operator/(Vector3 a, float divisor) {
        return {a.x / divisor, a.y / divisor, a.z / divisor};
    }
    constexpr Vector3& operator+=(Vector3 other) { return *this = *this + other; }
    constexpr Vector3& operator-=(Vector3 other) { return *this = *this - other; }
    friend constexpr bool operator==(Vector3 a, Vector3 b) { return (a - b).SquaredLength() < 1e-10f; }
};

// A share of 0.25 from 10 to 20 gives 10 + 10 * 0.25 = 12.5. The share is not clamped: 1.5 gives
// 25.
template <class Value>
constexpr Value Lerp(Value from, Value to, float share) {
    return from + (to - from) * share;
}

}  // namespace hearth
