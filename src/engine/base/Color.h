/*
 * Holds a colour as four floats, with arithmetic that treats alpha like the other channels.
 */
#pragma once

namespace hearth {

// Red, green, blue and alpha from 0 to 1, alpha not multiplied in.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }

    // Nothing is clamped: 0.75 + 0.5 gives 1.25, and a difference may be negative, as a step from
    // a brighter to a darker colour is.
    friend constexpr Color operator+(Color x, Color y) { return {x.r + y.r, x.g + y.g, x.b + y.b, x.a + y.a}; }
    friend constexpr Color operator-(Color x, Color y) { return {x.r - y.r, x.g - y.g, x.b - y.b, x.a - y.a}; }
    friend constexpr Color operator*(Color x, Color y) { return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a}; }
    friend constexpr Color operator*(Color x, float factor) {
        return {x.r * factor, x.g * factor, x.b * factor, x.a * factor};
    }
    friend constexpr bool operator==(Color, Color) = default;
};

inline constexpr Color White{1, 1, 1, 1};

}  // namespace hearth
