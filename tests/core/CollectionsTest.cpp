/*
 * Checks the list, map and enumeration helpers, mostly where they differ from the standard
 * library. Comparers return an int by subtraction, which may wrap around, so sorting has to cope
 * with comparers that define no order. Searches report a missing key by a negative number that
 * also tells its place, and the sorted-list helpers keep their order on insertion and removal. The
 * ListUtils tests then cover indexes at and beyond the ends, random choice, log texts and bits.
 */
#include <gtest/gtest.h>
#include <boost/describe/enum.hpp>

#include <limits>
#include <map>
#include <memory>
#include <numeric>

#include "core/collections/CollectionUtils.h"
#include "core/collections/ListUtils.h"

namespace hearth {
namespace {

using Ints = std::vector<int>;

// The description below lists Sad first, and Sad also has the smallest signed value. enumValues
// nevertheless puts it last, so neither of these orders is the one it returns.
enum class Mood { CALM = 0, Merry = 3, Sad = -1 };
BOOST_DESCRIBE_ENUM(Mood, Sad, CALM, Merry)

TEST(CollectionUtils, SortsByAnyComparerAndLosesNothing) {
    // The arguments are swapped, so longer words come first. Words of equal length keep their
    // order: bb stays before ee, and a before d.
    std::vector<std::string> words{"bb", "a", "ccc", "d", "ee"};
    CollectionUtils::sort(words, [](const std::string& a, const std::string& b) {
        return CollectionUtils::compare(static_cast<int>(b.size()), static_cast<int>(a.size()));
    });
    EXPECT_EQ(words, (std::vector<std::string>{"ccc", "bb", "ee", "a", "d"}));

    // Not a number equals everything, and the widest differences wrap around: no order at all.
    std::vector<double> numbers;
    // Every third place, 34 in all, is not a number. The other 66 values add up to 3333, so a lost
    // or doubled element would show in the sum whatever order comes out.
    for (int i = 0; i < 100; ++i) numbers.push_back(i % 3 ? 100 - i : std::numeric_limits<double>::quiet_NaN());
    CollectionUtils::sort(numbers, [](double a, double b) { return CollectionUtils::compare(a, b); });
    EXPECT_EQ(
        std::accumulate(numbers.begin(), numbers.end(), 0.0, [](double s, double x) { return x > 0 ? s + x : s; }),
        3333);
    // INT32_MIN minus INT32_MAX wraps to 1, so the smallest value counts as the larger one.
    // std::sort has undefined behaviour with such a comparer; here only the contents are checked,
    // not the order.
    Ints extremes{INT32_MAX, INT32_MIN, 0, 5, INT32_MIN, INT32_MAX};
    CollectionUtils::sort(extremes, [](int a, int b) { return CollectionUtils::compare(a, b); });
    EXPECT_EQ(std::ranges::count(extremes, INT32_MAX), 2);

    std::vector<std::string> kept{"b", "a", "c"};
    // The comparer throws once "c" is its left operand. The list must then be as it was before the
    // call.
    EXPECT_THROW(CollectionUtils::sort(kept, [](auto& a, auto&) -> int { return a == "c" ? throw Error("no") : 0; }),
                 Error);
    EXPECT_EQ(kept, (std::vector<std::string>{"b", "a", "c"}));
}

TEST(CollectionUtils, FindsPlacesInSortedLists) {
    const Ints sorted{10, 20, 30};
    // A missing key gives the complement of the place where it would go: 25 belongs at 2, so the
    // result is ~2 = -3. An empty list gives ~0 = -1.
    const struct {
        int key, place;
    } cases[] = {{20, 1}, {25, -3}, {5, -1}, {35, -4}};
    for (const auto& c : cases) EXPECT_EQ(CollectionUtils::binarySearch(sorted, c.key), c.place) << c.key;
    EXPECT_EQ(CollectionUtils::binarySearch(Ints(), 1), -1);
    // Which of several equal elements is found decides where the next one goes.
    EXPECT_EQ(CollectionUtils::binarySearch(Ints{1, 1, 1, 1, 1, 1}, 1), 2);
}

TEST(CollectionUtils, TakesAndMakesValuesUnderKeys) {
    std::map<std::string, std::shared_ptr<int>> map{{"none", nullptr}};
    int calls = 0;
    // Counts its calls and makes nothing. A null result is not stored, so the second getOrCreate
    // asks again, and the map still holds only "none".
    const auto nothing = [&](const std::string&) { return ++calls, std::shared_ptr<int>(); };
    EXPECT_EQ(CollectionUtils::getOrCreate(map, "a", nothing), nullptr);
    EXPECT_EQ(CollectionUtils::getOrCreate(map, "a", nothing), nullptr);
    EXPECT_EQ(calls, 2);
    EXPECT_EQ(map.size(), 1u);
    // A null already stored under the key counts as missing, so it is replaced by what is made.
    const auto made = CollectionUtils::getOrCreate(map, "none", [](auto&) { return std::make_shared<int>(5); });
    EXPECT_EQ(CollectionUtils::getOrNull(map, "none"), made);
    EXPECT_EQ(CollectionUtils::takeValue(map, "none"), made);
    // The first takeValue removed the entry; a missing key gives null and is no error.
    EXPECT_EQ(CollectionUtils::takeValue(map, "none"), nullptr);
    EXPECT_TRUE(CollectionUtils::isNullOrEmpty(map));
    EXPECT_TRUE(CollectionUtils::isNullOrEmpty(std::optional<Ints>()));
    EXPECT_FALSE(CollectionUtils::isNullOrEmpty(std::optional<Ints>({1})));
}

TEST(CollectionUtils, ComparesWithWrapAround) {
    // INT32_MIN - 1 wraps to INT32_MAX, so the sign of the result is wrong for values this far
    // apart. An absent number counts as 0, hence 0 - 3 = -3.
    EXPECT_EQ(CollectionUtils::compare(INT32_MIN, 1), INT32_MAX);
    EXPECT_EQ(CollectionUtils::compare(std::nullopt, 3), -3);
    EXPECT_EQ(CollectionUtils::compare(std::numeric_limits<double>::quiet_NaN(), 1.0), 0);
}

TEST(CollectionUtils, NamesMembersOfEnumerationsAndFindsThemByName) {
    EXPECT_EQ(CollectionUtils::enumName(Mood::Merry), "Merry");
    // A value without a name is written with its number. It matches no text by name, not even an
    // empty one.
    EXPECT_EQ(CollectionUtils::enumName(static_cast<Mood>(99)), "Undefined#99");
    EXPECT_EQ(CollectionUtils::parseEnum<Mood>("calm"), Mood::CALM);
    EXPECT_THROW(CollectionUtils::parseEnum<Mood>(""), ArgumentError);
    EXPECT_FALSE(CollectionUtils::enumNameEquals(static_cast<Mood>(99), ""));
    EXPECT_EQ(CollectionUtils::enumValues<Mood>(), (std::vector<Mood>{Mood::CALM, Mood::Merry, Mood::Sad}));
}

TEST(ListUtils, BuildsNewListsAndRefusesPlacesOutside) {
    // Inserting at 3, the size, appends; 4 is refused. The end of a slice is exclusive, so 1 to 3
    // gives two elements.
    const Ints list{1, 2, 3};
    EXPECT_EQ(ListUtils::insertAt(list, 9, 3), (Ints{1, 2, 3, 9}));
    EXPECT_EQ(ListUtils::insertAt(list, 9, 0), (Ints{9, 1, 2, 3}));
    EXPECT_EQ(ListUtils::removeAt(list, 1), (Ints{1, 3}));
    EXPECT_EQ(ListUtils::resize(list, 2), (Ints{1, 2}));
    EXPECT_EQ(ListUtils::resize(list, 4), (Ints{1, 2, 3, 0}));
    EXPECT_EQ(ListUtils::slice(list, 1, 3), (Ints{2, 3}));
    // The size grows here, not just the reserve: 4 is too few for 5, so the result has 8 elements.
    // A list that is already long enough keeps its size.
    EXPECT_EQ(ListUtils::ensureCapacity(Ints{}, 5, 4).size(), 8u);
    EXPECT_EQ(ListUtils::ensureCapacity(Ints(10), 5, 4).size(), 10u);
    EXPECT_THROW(ListUtils::ensureCapacity(Ints{}, 65536, 4), ArgumentError);
    EXPECT_THROW(ListUtils::insertAt(list, 9, 4), IndexError);
    EXPECT_THROW(ListUtils::insertAt(list, 9, -1), IndexError);
    EXPECT_THROW(ListUtils::removeAt(list, 3), IndexError);
    EXPECT_THROW(ListUtils::slice(list, 2, 1), IndexError);
    EXPECT_THROW(ListUtils::resize(list, -1), IndexError);
}

TEST(ListUtils, KeepsSortedListsSorted) {
    Ints sorted{1, 3};
    // The flag demands that the item be new. With false the second 3 goes in beside the first;
    // with true it throws and names the item.
    ListUtils::insertSorted(sorted, 2, true);
    ListUtils::insertSorted(sorted, 3, false);
    EXPECT_EQ(sorted, (Ints{1, 2, 3, 3}));
    try {
        ListUtils::insertSorted(sorted, 3, true);
        FAIL();
    } catch (const ArgumentError& error) {
        EXPECT_EQ(error.Message(), "Not unique item 3");
    }
    EXPECT_TRUE(ListUtils::removeSorted(sorted, 1));
    EXPECT_FALSE(ListUtils::removeSorted(sorted, 1));
    EXPECT_EQ(sorted, (Ints{2, 3, 3}));
}

TEST(ListUtils, ChoosesAmongTheFirstShare) {
    Ints values(10);
    // Each value equals its index, so the highest value drawn tells how far the choice reaches. A
    // share of 0.25 of ten is 2.5 and lets in indexes 0 to 2. Shares that come to less than one
    // element, even negative ones, leave the first.
    std::iota(values.begin(), values.end(), 0);
    RandomInt random(1);
    int highest = 0;
    for (int i = 0; i < 200; ++i) {
        highest = std::max(highest, ListUtils::randomChoiceAmongFirst(values, random, 0.25));
        EXPECT_EQ(ListUtils::randomChoiceAmongFirst(values, random, 0.01), 0);
        EXPECT_EQ(ListUtils::randomChoiceAmongFirst(values, random, -1), 0);
    }
    EXPECT_EQ(highest, 2);
    EXPECT_THROW(ListUtils::randomChoice(Ints{}, random), ArgumentError);
}

TEST(ListUtils, WritesListsForTheLog) {
    EXPECT_EQ(ListUtils::toString(std::vector<std::optional<int>>{1, {}, 3}), "[1, , 3]");
    EXPECT_EQ(ListUtils::toString(std::vector<Ints>{{1, 2}, {3}}), "[[1, 2], [3]]");
    EXPECT_EQ(ListUtils::toString(Ints{}), "[]");
    // The dots appear only when something was left out; a limit equal to the size adds none.
    EXPECT_EQ(ListUtils::toStringLimited(Ints{1, 2, 3}, 2), "[1, 2...]");
    EXPECT_EQ(ListUtils::toStringLimited(Ints{1, 2, 3}, 3), "[1, 2, 3]");
    EXPECT_EQ(ListUtils::pairToString(std::pair("a", 2.5)), "a: 2.5");
}

TEST(ListUtils, ComparesAndMarksBits) {
    EXPECT_EQ(ListUtils::indexOfDifference(Ints{1, 2}, Ints{1, 3}), 1);
    // Lists of unequal length give 1 here, the length of the shorter one, although the elements at
    // 0 differ too.
    EXPECT_EQ(ListUtils::indexOfDifference(Ints{5}, Ints{1, 2, 3}), 1);
    EXPECT_EQ(ListUtils::indexOfDifference(Ints{1, 2}, Ints{1, 2}), -1);
    EXPECT_EQ(ListUtils::indexOfMin({3, 1, 1}), 1);
    EXPECT_THROW(ListUtils::minValue({}), IndexError);
    std::vector<std::uint8_t> bytes(2);
    // Bits count from the lowest of each byte: 9 is bit 1 of the second byte, hence 2. Bit 15 is
    // the sign bit of a signed second byte, which -128 sets.
    ListUtils::setBit(bytes, 9, true);
    EXPECT_EQ(bytes, (std::vector<std::uint8_t>{0, 2}));
    EXPECT_TRUE(ListUtils::getBit({0, -128}, 15));
    const std::optional<Ints> none;
    // Two absent lists are equal to arraysEqual but not to sameElements.
    EXPECT_TRUE(ListUtils::arraysEqual(none, none));
    EXPECT_FALSE(ListUtils::sameElements(none, none));
}

}  // namespace
}  // namespace hearth
