/*
 * Checks a random generator whose sequences must stay the same for a given seed. Most tests either
 * compare with fixed numbers or run two generators from one seed side by side, so that a draw
 * which takes too many or too few steps shows up in the next value.
 */
#include "engine/base/RandomInt.h"

#include <gtest/gtest.h>

#include <array>
#include <numeric>
#include <vector>

#include "engine/base/Error.h"

namespace hearth {
namespace {

// Others draw the same values from the same seed: every number here is fixed for good.
TEST(RandomInt, RepeatsItsPublishedSequences) {
    RandomInt random(42);
    for (const int expected : {-1170105035, 234785527, -1360544799}) EXPECT_EQ(random.nextInt(), expected);
    random.setSeed(42);
    for (const int expected : {0, 3, 8, 4, 0, 5, 5, 8, 9, 3}) EXPECT_EQ(random.nextInt(10), expected);
    random.setSeed(42);
    for (const int expected : {186, 13, 174, 12, 79, 241, 70, 181}) EXPECT_EQ(random.nextInt(256), expected);
    random.setSeed(42);
    EXPECT_EQ(random.nextDouble(), 0.7275636800328681);
    random.setSeed(-1);
    for (const int expected : {1155099827, 1887904451, 52699159}) EXPECT_EQ(random.nextInt(), expected);

    RandomInt unseeded;
    EXPECT_EQ(unseeded.nextInt(), 0);
    // Taken after a draw, so the text shows the state which that draw left behind.
    EXPECT_EQ(unseeded.ToString(), "RandomInt(baseValue=0x0, seed=0xB)");
}

TEST(RandomInt, DrawsEveryKindFromTheSameBits) {
    RandomInt random(7), same(7);
    // The float is made of the upper 24 bits of one step.
    EXPECT_EQ(random.nextFloat(), static_cast<float>(static_cast<std::uint32_t>(same.nextInt()) >> 8) * 0x1p-24f);
    std::array<std::uint8_t, 6> bytes{};
    random.nextBytes(bytes);
    // Six bytes take two whole steps, lowest byte first; the upper two bytes of the second step
    // are dropped.
    const auto first = static_cast<std::uint32_t>(same.nextInt()), second = static_cast<std::uint32_t>(same.nextInt());
    EXPECT_EQ(bytes[0], first & 255);
    EXPECT_EQ(bytes[3], first >> 24);
    EXPECT_EQ(bytes[5], second >> 8 & 255);
    // A bound of 1 can only give 0 but still uses up a step, which the other generator has to make
    // as well.
    EXPECT_EQ(random.nextInt(1), 0);
    same.next(1);
    EXPECT_EQ(random.nextInt(), same.nextInt());

    std::vector<int> list(20), ordered(20);
    std::iota(list.begin(), list.end(), 0);
    ordered = list;
    random.shuffle(list);
    EXPECT_NE(list, ordered);
    EXPECT_TRUE(std::is_permutation(list.begin(), list.end(), ordered.begin()));
}

TEST(RandomInt, RefusesAnEmptyRangeAndKeepsItsState) {
    RandomInt random(3);
    const std::string before = random.ToString();
    // The bound is checked before anything is drawn.
    for (const int bound : {0, -5}) EXPECT_THROW(random.nextInt(bound), ArgumentError);
    EXPECT_EQ(random.ToString(), before);
}

TEST(RandomInt, MixesTheOldSeedIntoALongOne) {
    RandomInt random(7);
    random.setSeed(std::int64_t(5));
    EXPECT_EQ(random.getBaseValue(), 7);
    // A 64 bit seed is combined with the base value by exclusive or, and 5 ^ 7 is 2; an int seed,
    // as below, replaces the old one.
    EXPECT_EQ(random.nextInt(), RandomInt(5 ^ 7).nextInt());
    random.setSeed(5);
    EXPECT_EQ(random.nextInt(), RandomInt(5).nextInt());
}

}  // namespace
}  // namespace hearth
