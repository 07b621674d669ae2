/*
 * Checks weighted drawing, random helpers, number rounding and packing, and where a line meets a
 * sphere. The weighted tests build a ProbabilisticValue from text or pairs, then look at its
 * entries, sum and draws. Random::Get() is shared state, so the two tests that count on particular
 * draws seed it first; the helper tests repeat 300 times and check bounds or the set of results.
 */
#include <gtest/gtest.h>

#include <map>
#include <set>

#include "core/NumberUtils.h"
#include "core/random/ProbabilisticValue.h"
#include "core/random/RandomUtils.h"

namespace hearth {
namespace {

// Takes no spaces off, so it is ProbabilisticValue that turns " a " into "a" in DrawsByChance.
std::string Itself(const std::string& text) {
    return text;
}

TEST(ProbabilisticValue, DrawsByChance) {
    Random::Get().Seed(1);
    const ProbabilisticValue<std::string> drops(" a : 1 , b:3,never:0", Itself);
    EXPECT_EQ(drops.VarietySum(), 4);
    std::map<std::string, int> drawn;
    for (int i = 0; i < 4000; ++i) ++drawn[*drops.PickRandom()];
    // b holds 3 of 4 parts, hence 3000 of 4000 draws; the standard deviation is about 27, so 150
    // is a wide margin.
    EXPECT_NEAR(drawn["b"], 3000, 150);
    EXPECT_EQ(drawn.count("never"), 0u);
    EXPECT_EQ(drops.ToString(), "ProbabilisticValue{values='a:1,b:3,never:0', varietySum=4}");
}

TEST(ProbabilisticValue, AlwaysDrawsSomethingWhenThereIsAChance) {
    // In single precision the small chances vanish beside the first one, so the running sum ends below the total.
    std::vector<std::pair<int, float>> entries{{0, 1.0f}};
    // Just above 1.0f floats lie about 1.2e-7 apart, and 5e-8 is less than half of that. Together
    // the 2000 small chances still make 0.0001, about ten of the 100,000 draws.
    for (int i = 1; i <= 2000; ++i) entries.emplace_back(i, 5e-8f);
    entries.emplace_back(-1, 0.0f);
    const ProbabilisticValue<int> drops(entries);
    Random::Get().Seed(1);
    bool wasLast = false;
    for (int i = 0; i < 100'000; ++i) {
        const std::optional<int> drawn = drops.PickRandom();
        ASSERT_TRUE(drawn);
        ASSERT_NE(drawn, -1);
        wasLast |= drawn == 2000;
    }
    // By its own chance 2000 would come up once in some 20 million draws. It is seen here because
    // a draw beyond the running sum falls to the last entry with a chance, not to the -1 behind
    // it.
    EXPECT_TRUE(wasLast);

    const ProbabilisticValue<int> noChance({{1, 0.0f}, {2, 0.0f}});
    EXPECT_FALSE(noChance.PickRandom());
    EXPECT_TRUE(ProbabilisticValueUtils::IsEmpty(noChance));
    EXPECT_TRUE(ProbabilisticValueUtils::IsEmpty(ProbabilisticValue<int>({{1, 5e-8f}})));
    EXPECT_FALSE(ProbabilisticValueUtils::IsEmpty(ProbabilisticValue<int>({{1, 0.001f}})));
    EXPECT_TRUE(ProbabilisticValueUtils::IsEmpty(std::optional<ProbabilisticValue<int>>()));
}

TEST(ProbabilisticValue, ReadsRangesThatShareAChance) {
    // Gives one number per character, and these share the chance: xyz:30 makes three entries of
    // 10, :50 makes none and its 50 is lost, x:2 makes one. The sum is 30 + 2 = 32.
    const auto numbers = [](const std::string& text) { return std::vector<int>(text.size(), 1); };
    const ProbabilisticValue<int> drops("xyz:30,:50,x:2", numbers);
    ASSERT_EQ(drops.Entries().size(), 4u);
    EXPECT_EQ(drops.Entries()[2].second, 10);
    EXPECT_EQ(drops.VarietySum(), 32);
    for (const char* text : {"a", "a:1,", "a:1,,b:2", "a:x", ""})
        EXPECT_THROW(ProbabilisticValue<std::string>(text, Itself), FormatError) << text;
}

TEST(ProbabilisticValue, FiltersOrSaysThatNothingIsLeft) {
    const ProbabilisticValue<int> drops({{1, 1.0f}, {2, 2.0f}});
    EXPECT_EQ(drops.Filter([](int x) { return x > 1; }, false).VarietySum(), 2);
    // When nothing passes, true gives back the whole, 1 + 2 = 3, and false throws.
    EXPECT_EQ(drops.Filter([](int x) { return x > 5; }, true).VarietySum(), 3);
    EXPECT_THROW(drops.Filter([](int x) { return x > 5; }, false), ArgumentError);
}

TEST(RandomUtils, LeavesOutWhatIsExcluded) {
    std::set<int> numbers;
    std::set<std::string> elements;
    const std::vector<std::string> list{"a", "b", "c"};
    for (int i = 0; i < 300; ++i) {
        numbers.insert(RandomUtils::randomIntExcluding(0, 4, {1, 3}));
        elements.insert(RandomUtils::randomElementExcept(list, "b"));
        EXPECT_EQ(RandomUtils::randomElementExcept(list, std::vector<std::string>{"c", "a", "c", "x"}), "b");
    }
    EXPECT_EQ(numbers, (std::set<int>{0, 2, 4}));
    EXPECT_EQ(elements, (std::set<std::string>{"a", "c"}));
    EXPECT_THROW(RandomUtils::randomElementExcept(std::vector<int>{1}, 1), IndexError);
    EXPECT_THROW(RandomUtils::randomElement(std::vector<int>{}), IndexError);
}

TEST(RandomUtils, PlacesPointsWhereTheyBelong) {
    for (int i = 0; i < 300; ++i) {
        const Vector3 ring = RandomUtils::randomPointInRing(2, 2);
        EXPECT_NEAR(ring.Length(), 2, 1e-5);
        // The lower limit is a squared distance, the upper one a radius: 0.5 and 1 keep the point
        // between about 0.71 and 1 away.
        const Vector3 around = RandomUtils::randomGroundPointAround({5, 0, 5}, 0.5f, 1);
        EXPECT_EQ(around.y, 0);
        EXPECT_GE((around - Vector3(5, 0, 5)).SquaredLength(), 0.5f);
        EXPECT_LE((around - Vector3(5, 0, 5)).SquaredLength(), 1.0001f);
        EXPECT_EQ(RandomUtils::roundRandomly(4), 4);
        EXPECT_NEAR(RandomUtils::roundRandomly(-1.5f), -1.5, 0.5);
    }
    // A radius of 0.5 never reaches a squared distance of 0.5.
    EXPECT_EQ(RandomUtils::randomGroundPointAround({1, 0, 2}, 3, 0.5f), Vector3(1.5f, 0, 2));
}

TEST(NumberUtils, RoundsAndPacks) {
    // Halves go away from zero, so -1.5 gives -2; not a number gives 0.
    const struct {
        double number;
        std::int64_t rounded;
    } cases[] = {{0.5, 1}, {1.49, 1}, {-0.5, -1}, {-1.5, -2}, {-1.49, -1}, {-2.4, -2}, {NAN, 0}};
    for (const auto& c : cases) EXPECT_EQ(NumberUtils::roundToLong(c.number), c.rounded) << c.number;

    // Four decimals are kept: 1.23456 becomes 12345.6 and rounds to 12346. A short ends at 32767,
    // so 3.3, which would need 33000, is refused.
    EXPECT_EQ(NumberUtils::toFixedShort(1.23456), 12346);
    EXPECT_EQ(NumberUtils::toFixedShort(-3.2768), -32768);
    for (const double x : {3.3, -3.3}) EXPECT_THROW(NumberUtils::toFixedShort(x), ArgumentError);
    EXPECT_EQ(NumberUtils::unpack24Bits(NumberUtils::packTo24Bits(-2)), -2);
    EXPECT_EQ(NumberUtils::packTo24Bits(-2), 0xC00000);
    EXPECT_LT(NumberUtils::truncateTo24Bits(0.1), 0.1);
    EXPECT_FALSE(NumberUtils::equalsWithin(0, 1e-7, 1e-7));
    EXPECT_EQ(NumberUtils::average(std::vector<double>()), 0);
}

TEST(NumberUtils, MultipliesWithAFactorAsItIsWritten) {
    // 0.7f is slightly less than 0.7, so 60 times it lies just below 42 and plain truncation would
    // give 41. A real fraction is still cut off: 15,000,001.5 gives 15,000,001. Products too large
    // for an int stop at INT32_MAX.
    const struct {
        float factor;
        int count, product;
    } cases[] = {{0.7f, 60, 42},          {0.7f, 10'000'000, 7'000'000},  {1, 10'000'000, 10'000'000},
                 {0.33f, 10, 3},          {1.5f, 10'000'001, 15'000'001}, {-0.7f, 60, -42},
                 {3, 1 << 30, INT32_MAX}, {INFINITY, 1, INT32_MAX},       {NAN, 1, 0}};
    for (const auto& c : cases)
        EXPECT_EQ(NumberUtils::wholeProduct(c.factor, c.count), c.product) << c.factor << " times " << c.count;
}

TEST(IntersectionUtils, FindsWhereALineMeetsASphere) {
    using IntersectionUtils::lineSphereIntersections;
    // Of two points the one farther along the line comes first; a line that only touches the
    // sphere gives its point once.
    EXPECT_EQ(lineSphereIntersections({-2, 0}, {2, 0}, {}, 1), (std::vector<Vector3>{{1, 0}, {-1, 0}}));
    EXPECT_EQ(lineSphereIntersections({-2, 1}, {2, 1}, {}, 1), (std::vector<Vector3>{{0, 1}}));
    EXPECT_TRUE(lineSphereIntersections({-2, 2}, {2, 2}, {}, 1).empty());
}

}  // namespace
}  // namespace hearth
