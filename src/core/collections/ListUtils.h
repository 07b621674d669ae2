#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "core/NumberUtils.h"
#include "core/collections/CollectionUtils.h"
#include "core/collections/ElementText.h"
#include "engine/base/Error.h"
#include "engine/base/Random.h"
#include "engine/base/RandomInt.h"

namespace hearth {

// Small operations on lists. Those that build a list leave the one they were given as it is. A place outside a list
// throws IndexError, and nothing has changed then.
namespace ListUtils {

inline const std::vector<std::uint8_t> EMPTY_BYTE_ARRAY;
inline const std::vector<std::int8_t> EMPTY_SBYTE_ARRAY;
inline const std::vector<std::int16_t> EMPTY_SHORT_ARRAY;
inline const std::vector<std::int32_t> EMPTY_INT_ARRAY;

inline void CheckRange(int from, int to, std::size_t size) {
    if (from < 0 || from > to || to > static_cast<int>(size))
        throw IndexError(Format("from {0} to {1} of {2}", from, to, size));
}

// --- Building ---

template <class Value>
std::vector<Value> toList(std::span<const Value> array) {
    return {array.begin(), array.end()};
}
template <class Value>
std::vector<Value> resize(std::vector<Value> list, int newLength) {
    if (newLength < 0) throw IndexError(Format("length {0}", newLength));
    list.resize(static_cast<std::size_t>(newLength));
    return list;
}
template <class Value>
std::vector<Value> slice(const std::vector<Value>& list, int from, int to) {
    CheckRange(from, to, list.size());
    return {list.begin() + from, list.begin() + to};
}
template <class Value>
std::vector<Value> concat(std::vector<Value> first, const std::vector<Value>& second) {
    first.insert(first.end(), second.begin(), second.end());
    return first;
}
template <class Value>
std::vector<Value> appendAll(std::vector<Value> list, const std::vector<Value>& items) {
    return concat(std::move(list), items);
}
template <class Value>
std::vector<Value> append(std::vector<Value> list, std::type_identity_t<Value> item) {
    list.push_back(std::move(item));
    return list;
}
template <class Value>
std::vector<Value> insertAt(std::vector<Value> list, std::type_identity_t<Value> item, int index) {
    CheckRange(0, index, list.size());
    list.insert(list.begin() + index, std::move(item));
    return list;
}
template <class Value>
std::vector<Value> removeAt(std::vector<Value> list, int index) {
    CollectionUtils::takeAt(list, index);
    return list;
}

// The same list when it is long enough, else one whose length is doubled from `initialSize` until it is.
template <class Value>
std::vector<Value> ensureCapacity(std::vector<Value> list, int minSize, int initialSize) {
    if (static_cast<int>(list.size()) >= minSize) return list;
    if (minSize > 65535 || initialSize <= 0) throw ArgumentError(Format("invalid args {0} {1}", minSize, initialSize));
    int size = initialSize;
    while (size < minSize) size *= 2;
    return resize(std::move(list), size);
}

template <class Value>
std::vector<std::vector<Value>> createJagged(int rows, int cols, Value value = {}) {
    return {static_cast<std::size_t>(rows), std::vector<Value>(static_cast<std::size_t>(cols), value)};
}

// In place, like everything from here on that takes a list and answers none.
template <class Value>
std::vector<Value>& resizeList(std::vector<Value>& list, int newSize, std::type_identity_t<Value> value) {
    if (newSize < 0) throw ArgumentError(Format("newSize: {0}", newSize));
    list.resize(static_cast<std::size_t>(newSize), value);
    return list;
}
template <class List>
void fill(List& list, const typename List::value_type& value) {
    std::ranges::fill(list, value);
}
template <class List>
void fill(List& list, int from, int to, const typename List::value_type& value) {
    if (from >= to) return;
    CheckRange(from, to, std::size(list));
    std::fill(list.begin() + from, list.begin() + to, value);
}

// Searching. The sorted lists are sorted by the comparer that is given with them.

template <class List>
bool contains(const List& list, const typename List::value_type& value) {
    return std::ranges::find(list, value) != list.end();
}
// The first place where two lists differ, -1 when they are equal; with different lengths always the shorter length.
template <class List>
int indexOfDifference(const List& a, const List& b) {
    if (std::size(a) != std::size(b)) return static_cast<int>(std::min(std::size(a), std::size(b)));
    const auto different = std::ranges::mismatch(a, b).in1;
    return different == a.end() ? -1 : static_cast<int>(different - a.begin());
}
template <class List, class Key, class Compare>
int binarySearchBy(const List& sorted, const Key& key, Compare compare) {
    return CollectionUtils::binarySearchBy(sorted, key, compare);
}
template <class List, class Key, class Compare>
bool containsBy(const List& sorted, const Key& key, Compare compare) {
    return binarySearchBy(sorted, key, compare) >= 0;
}
// An equal element is an ArgumentError when the list is to be unique; else the new one comes before it.
template <class Value, class Comparer>
void insertSorted(std::vector<Value>& sorted, std::type_identity_t<Value> item, Comparer comparer, bool unique) {
    const int found = CollectionUtils::binarySearch(sorted, item, comparer);
    if (found >= 0 && unique) throw ArgumentError("Not unique item " + ElementText(item));
    sorted.insert(sorted.begin() + (found < 0 ? ~found : found), std::move(item));
}
template <class Value>
void insertSorted(std::vector<Value>& sorted, std::type_identity_t<Value> item, bool unique) {
    insertSorted(sorted, std::move(item), CollectionUtils::NaturalOrder(), unique);
}
template <class Value, class Comparer = CollectionUtils::NaturalOrder>
bool removeSorted(std::vector<Value>& sorted, const std::type_identity_t<Value>& item, Comparer comparer = {}) {
    const int found = CollectionUtils::binarySearch(sorted, item, comparer);
    if (found >= 0) sorted.erase(sorted.begin() + found);
    return found >= 0;
}
using CollectionUtils::isNullOrEmpty;

// Lists, arrays and tuples, also nested ones.
template <class Structure>
bool structuralEquals(const Structure& a, const Structure& b) {
    return a == b;
}
template <class Structure>
int structuralCompare(const Structure& a, const Structure& b) {
    return CollectionUtils::NaturalOrder()(a, b);
}

// --- Chance ---

template <class List>
void shuffle(List& list, Random& random = Random::Get()) {
    for (int i = static_cast<int>(std::size(list)) - 1; i > 0; --i)
        std::swap(list[static_cast<std::size_t>(i)], list[static_cast<std::size_t>(random.Int(0, i + 1))]);
}
// One of the first elements: that share of the list, and at least one.
template <class Value>
const Value& randomChoiceAmongFirst(const std::vector<Value>& values, IRandomGenerator& random, double fraction) {
    if (values.empty()) throw ArgumentError("Cannot choose random value from empty list (values)");
    const auto count = static_cast<std::int64_t>(values.size());
    const std::int64_t first = NumberUtils::roundToLong(static_cast<double>(count) * fraction);
    return values[static_cast<std::size_t>(
        random.nextInt(static_cast<std::int32_t>(std::clamp<std::int64_t>(first, 1, count))))];
}
template <class Value>
const Value& randomChoice(const std::vector<Value>& values, IRandomGenerator& random) {
    return randomChoiceAmongFirst(values, random, 1);
}

// --- Numbers, equality and bits ---

// The first of several equal ones; 0 for an empty list.
inline int indexOfMin(const std::vector<double>& numbers) {
    return static_cast<int>(std::ranges::min_element(numbers) - numbers.begin());
}
inline int indexOfMax(const std::vector<double>& numbers) {
    return static_cast<int>(std::ranges::max_element(numbers) - numbers.begin());
}
inline double minValue(const std::vector<double>& numbers) {
    return At(numbers, indexOfMin(numbers));
}
inline double maxValue(const std::vector<double>& numbers) {
    return At(numbers, indexOfMax(numbers));
}

// Two missing arrays are equal, but have no elements to be the same.
template <class Array>
bool arraysEqual(const Array& a, const Array& b) {
    return a == b;
}
template <class Array, class List>
bool sameElements(const Array& a, const List& b) {
    if constexpr (requires { a.has_value(); })
        return a && b && std::ranges::equal(*a, *b);
    else
        return std::ranges::equal(a, b);
}

// Bit k of a byte has the value 2^k.
inline void setBit(std::vector<std::uint8_t>& bytes, int index, bool value) {
    std::uint8_t& byte = At(bytes, index / 8);
    const auto mask = static_cast<std::uint8_t>(1 << index % 8);
    byte = static_cast<std::uint8_t>(value ? byte | mask : byte & ~mask);
}
inline bool getBit(const std::vector<std::int8_t>& bytes, int index) {
    return (At(bytes, index / 8) >> index % 8 & 1) != 0;
}

// --- Texts for the log ---

// "[1, , 3]": a missing element leaves its place empty. Lists inside a list are written the same way.
template <class Value>
std::string toString(const std::vector<Value>& list) {
    std::string text = "[", separator;
    for (const Value& element : list) {
        text += std::exchange(separator, ", ");
        if constexpr (requires { toString(element); })
            text += toString(element);
        else
            text += ElementText(element);
    }
    return text + "]";
}
// "[1, 2...]" when there are more than `maxCount`. The format turns one element into text.
template <class Collection, class Format>
std::string toStringLimited(const Collection& collection, int maxCount, Format format) {
    std::string text = "[";
    int written = 0;
    for (const auto& element : collection) {
        if (written == maxCount) return text + "...]";
        text += (written++ ? ", " : "") + format(element);
    }
    return text + "]";
}
template <class Collection>
std::string toStringLimited(const Collection& collection, int maxCount) {
    return toStringLimited(collection, maxCount, [](const auto& element) {
        return CollectionUtils::isNull(element) ? "null" : ElementText(element);
    });
}
template <class Key, class Value>
std::string pairToString(const std::pair<Key, Value>& pair) {
    return ElementText(pair.first) + ": " + ElementText(pair.second);
}

}  // namespace ListUtils

}  // namespace hearth
