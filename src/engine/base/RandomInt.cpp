/*
 * Turns a seed into a repeatable stream of numbers. Step moves one 48-bit state on by a multiply
 * and an add, and the draws take the upper bits of it, which are more random than the lower ones.
 * How many steps a draw takes is part of the sequence: one more or less shifts whatever is drawn
 * later.
 */
#include "engine/base/RandomInt.h"

#include <limits>

#include "engine/base/Error.h"
#include "engine/base/Text.h"

namespace hearth {

namespace {

constexpr std::uint64_t Multiplier = 0x5DEECE66D;
constexpr std::uint64_t Addend = 0xB;
constexpr std::uint64_t Mask = (std::uint64_t(1) << 48) - 1;

}  // namespace

std::int64_t RandomInt::seedToState(std::int64_t value) {
    return static_cast<std::int64_t>((static_cast<std::uint64_t>(value) & Mask) ^ Multiplier);
}

void RandomInt::setSeed(std::int32_t seed) {
    baseValue_ = seed;
    state_ = static_cast<std::uint64_t>(seedToState(seed));
}

// Leaves baseValue_ alone, so a second call mixes with the same 32-bit seed.
void RandomInt::setSeed(std::int64_t seed) {
    state_ = static_cast<std::uint64_t>(seedToState(seed ^ std::int64_t(baseValue_)));
}

std::uint64_t RandomInt::Step() {
    return state_ = (state_ * Multiplier + Addend) & Mask;
}

std::int32_t RandomInt::next(int bits) {
    // All 32 bits can give a negative number, 31 can't.
    return static_cast<std::int32_t>(Step() >> (static_cast<unsigned>(48 - bits) % 64));
}

std::int32_t RandomInt::nextInt(std::int32_t bound) {
    if (bound <= 0) throw ArgumentError("n must be positive");
    // A power of two needs no second try: a bound of 8 takes the top three bits of the draw.
    if ((bound & (bound - 1)) == 0) return static_cast<std::int32_t>((std::int64_t(bound) * next(31)) >> 31);
    for (;;) {
        const std::int64_t drawn = next(31);
        const std::int64_t value = drawn % bound;
        // The last, incomplete block of the range would favour small values.
        if (drawn - value + (bound - 1) <= std::numeric_limits<std::int32_t>::max())
            return static_cast<std::int32_t>(value);
    }
}

std::span<std::uint8_t> RandomInt::nextBytes(std::span<std::uint8_t> bytes) {
    std::uint32_t drawn = 0;
    for (std::size_t i = 0; i < bytes.size(); ++i, drawn >>= 8) {
        // One draw serves four bytes, lowest first, so five bytes cost two draws.
        if (i % 4 == 0) drawn = static_cast<std::uint32_t>(nextInt());
        bytes[i] = static_cast<std::uint8_t>(drawn);
    }
    return bytes;
}

double RandomInt::nextDouble() {
    // Separate statements fix the order of the steps: first the upper 26 bits, then the lower 27.
    const std::uint64_t high = Step() >> 22;
    const std::uint64_t low = Step() >> 21;
    return static_cast<double>((high << 27) + low) * 0x1p-53;
}

float RandomInt::nextFloat() {
    return static_cast<float>(Step() >> 24) * 0x1p-24f;
}

std::string RandomInt::ToString() const {
    return Format("RandomInt(baseValue=0x{0:X}, seed=0x{1:X})", baseValue_, state_);
}

}  // namespace hearth
