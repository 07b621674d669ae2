#pragma once

namespace hearth {

// A number that comes out differently each time, anywhere between two ends. Layouts write "0.5,1", or "1" for always
// the same.
struct Range {
    float from = 0, to = 0;

    constexpr Range() = default;
    constexpr Range(float always) : from(always), to(always) {}
    constexpr Range(float from, float to) : from(from), to(to) {}

    constexpr float At(float share) const { return from + (to - from) * share; }
};

}  // namespace hearth
