/*
 * Copies arrays by way of ListUtils, writes them as log texts and computes their hash codes. The
 * texts show a missing element as "null". For the hash codes, hashCode combines what elementHash
 * makes of each element, and elementHash calls hashCode again for an inner array, so nesting of
 * any depth is covered.
 */
#pragma once

#include <bit>
#include <cstdint>
#include <functional>
#include <string>
#include <type_traits>
#include <vector>

#include "core/collections/CollectionUtils.h"
#include "core/collections/ListUtils.h"

namespace hearth {

// Copies, log texts and hash codes of arrays.
namespace ArrayUtils {

// Never longer than the array, unlike ListUtils::resize.
template <class Value>
std::vector<Value> copyOf(const std::vector<Value>& array, int newLength) {
    // Throws IndexError when newLength is negative or greater than the array's length.
    return ListUtils::slice(array, 0, newLength);
}
template <class Value>
std::vector<Value> copyOfRange(const std::vector<Value>& array, int from, int to) {
    return ListUtils::slice(array, from, to);
}
using ListUtils::fill;

// A negative number of rows or columns makes none.
template <class Value>
std::vector<std::vector<Value>> createJagged(int rows, int cols) {
    // The callee casts both to size_t, where -1 would become a huge length.
    return ListUtils::createJagged<Value>(std::max(rows, 0), std::max(cols, 0));
}

template <class Value>
std::string valueToString(const Value& value) {
    return CollectionUtils::isNull(value) ? "null" : ElementText(value);
}
template <class Value>
std::string sequenceToString(const std::vector<Value>& sequence) {
    // With the full size as the limit, the text is never cut off with "...".
    return ListUtils::toStringLimited(sequence, static_cast<int>(sequence.size()));
}
inline std::string doublesToString(const std::vector<double>& numbers) {
    // 17 significant digits are enough to tell any two different doubles apart.
    return ListUtils::toStringLimited(numbers, static_cast<int>(numbers.size()),
                                      [](double number) { return Format("{0:G17}", number); });
}

// Depends on nothing but the content, bit by bit: 0.0 and -0.0 differ. What is missing counts 0, an array inside an
// array by its own hash code.
template <class Value>
std::int32_t hashCode(const std::vector<Value>& array);

template <class Value>
std::int32_t elementHash(const Value& value) {
    // bool has to be tested before the integral branches, which would accept it as well. Eight
    // bytes are folded by XOR of their halves: 2^32 + 5 gives 1 ^ 5 = 4. A double takes the same
    // way through its bits.
    if constexpr (std::is_same_v<Value, bool>)
        return value ? 1231 : 1237;
    else if constexpr (std::is_same_v<Value, float>)
        return std::bit_cast<std::int32_t>(value);
    else if constexpr (std::is_same_v<Value, double>)
        return elementHash(std::bit_cast<std::int64_t>(value));
    else if constexpr (std::is_integral_v<Value> && sizeof(Value) == 8)
        return static_cast<std::int32_t>(static_cast<std::uint64_t>(value) ^ static_cast<std::uint64_t>(value) >> 32);
    else if constexpr (std::is_integral_v<Value>)
        return static_cast<std::int32_t>(value);
    else if constexpr (requires { hashCode(value); })
        return hashCode(value);
    else if constexpr (requires { *value; })
        return CollectionUtils::isNull(value) ? 0 : elementHash(*value);
    else
        return elementHash(static_cast<std::uint64_t>(std::hash<Value>()(value)));
}

template <class Value>
std::int32_t hashCode(const std::vector<Value>& array) {
    // Unsigned, so that overflow wraps instead of being undefined. {1, 2} gives 31 * 1 + 1 = 32,
    // then 31 * 32 + 2 = 994; an empty array gives 1.
    std::uint32_t hash = 1;
    for (const Value& value : array) hash = 31 * hash + static_cast<std::uint32_t>(elementHash(value));
    return static_cast<std::int32_t>(hash);
}
template <class Value>
std::int32_t deepHashCode(const std::vector<Value>& array) {
    // Nothing to add, since elementHash already goes into inner arrays.
    return hashCode(array);
}

}  // namespace ArrayUtils

}  // namespace hearth
