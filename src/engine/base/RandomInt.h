#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <utility>

namespace hearth {

// A generator whose whole sequence follows from its seed, on every device and in every build: others repeat the same
// draws from the same seed, so nothing here may ever change. For everyday chance there is engine/base/Random.h.
class IRandomGenerator {
public:
    virtual ~IRandomGenerator() = default;

    virtual void setSeed(std::int32_t seed) = 0;
    // Mixes the last 32-bit seed in.
    virtual void setSeed(std::int64_t seed) = 0;

    // That many random bits, from 1 to 32.
    virtual std::int32_t next(int bits) = 0;
    virtual std::int32_t nextInt() = 0;
    // From 0 up to the bound, which is left out. Throws ArgumentError for a bound of 0 or less.
    virtual std::int32_t nextInt(std::int32_t bound) = 0;
    virtual std::span<std::uint8_t> nextBytes(std::span<std::uint8_t> bytes) = 0;
    // Both from 0 to 1, 1 left out.
    virtual double nextDouble() = 0;
    virtual float nextFloat() = 0;

    virtual std::int32_t getBaseValue() const = 0;

    template <class List>
    void shuffle(List& list) {
        for (auto n = static_cast<std::int32_t>(std::size(list)); n > 1; --n)
            std::swap(list[static_cast<std::size_t>(nextInt(n))], list[static_cast<std::size_t>(n) - 1]);
    }
};

// The 48-bit linear congruential generator of the drand48 family, with a seeding and a bounded draw of its own.
class RandomInt final : public IRandomGenerator {
public:
    RandomInt() = default;  // starts from the bare state 0
    explicit RandomInt(std::int32_t seed) { setSeed(seed); }

    static std::int64_t seedToState(std::int64_t value);

    void setSeed(std::int32_t seed) override;
    void setSeed(std::int64_t seed) override;
    std::int32_t next(int bits) override;
    std::int32_t nextInt() override { return next(32); }
    std::int32_t nextInt(std::int32_t bound) override;
    std::span<std::uint8_t> nextBytes(std::span<std::uint8_t> bytes) override;
    double nextDouble() override;
    float nextFloat() override;
    std::int32_t getBaseValue() const override { return baseValue_; }

    std::string ToString() const;

private:
    std::uint64_t Step();

    std::int32_t baseValue_ = 0;
    std::uint64_t state_ = 0;
};

}  // namespace hearth
