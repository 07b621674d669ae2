#pragma once

#include <cstdint>

#include "engine/base/Vector.h"

namespace hearth {

// The one source of chance. Seeded by the machine at the start; a test or `--seed` seeds it to make a run repeat
// itself. Generators of their own take their seed from NextSeed, so that they repeat too.
class Random {
public:
    static Random& Get();

    // One of its own, for a thread that isn't the game's.
    explicit Random(std::uint64_t seed) : state_(seed) {}

    void Seed(std::uint64_t seed);

    // From min up to max, max left out; min when the range is empty.
    int Int(int min, int max);
    // Both ends can come.
    float Float(float min, float max);
    // From 0 to 1, both ends included.
    float Value() { return Float(0, 1); }
    // From 0 to 1, 1 left out, in the finest steps.
    double Unit() { return static_cast<double>(Next() >> 11) * 0x1p-53; }

    Vector2 InsideUnitCircle();
    Vector3 InsideUnitSphere();

    std::uint64_t NextSeed() { return Next(); }

private:
    Random();
    std::uint64_t Next();

    std::uint64_t state_;
};

}  // namespace hearth
