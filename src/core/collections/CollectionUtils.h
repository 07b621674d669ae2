#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <functional>
#include <iterator>
#include <optional>
#include <string>
#include <string_view>
#include <typeinfo>
#include <utility>
#include <vector>

#include "core/collections/EnumText.h"
#include "engine/base/Error.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"

namespace hearth {

// What the game does with lists, maps, orders and enumerations beyond the standard library. A comparer is a function of
// two elements that gives a negative number, 0 or a positive number.
namespace CollectionUtils {

// Whether a reference, an optional value or a callback is missing. Plain values never are.
template <class Value>
bool isNull(const Value& value) {
    if constexpr (requires { value.has_value(); })
        return !value.has_value();
    else if constexpr (requires { value == nullptr; })
        return value == nullptr;
    else
        return false;
}

// A collection that is missing altogether counts as empty.
template <class Collection>
bool isNullOrEmpty(const Collection& collection) {
    if constexpr (requires { std::empty(collection); })
        return std::empty(collection);
    else
        return isNull(collection) || std::empty(*collection);
}

template <class List>
int count(const List& list) {
    return static_cast<int>(std::size(list));
}
template <class List>
decltype(auto) get(List& list, int index) {
    return At(list, index);
}
template <class List>
std::vector<typename List::value_type> toArray(const List& list) {
    return {std::begin(list), std::end(list)};
}

inline std::string replace(std::string_view text, std::string_view old, std::string_view replacement) {
    return Replace(text, old, replacement);
}
template <class Value>
const std::type_info& typeOf(const Value& value) {
    return typeid(value);
}

// Comparisons. The difference wraps around, so two numbers more than 2^31 apart come out the wrong way round.
inline std::int32_t compare(std::int32_t a, std::int32_t b) {
    return static_cast<std::int32_t>(static_cast<std::uint32_t>(a) - static_cast<std::uint32_t>(b));
}
inline std::int32_t compare(std::optional<std::int32_t> a, std::optional<std::int32_t> b) {
    return compare(a.value_or(0), b.value_or(0));
}
inline std::int32_t compare(double a, double b) {  // what is not a number equals everything
    return a < b ? -1 : a > b ? 1 : 0;
}

template <class Comparer, class Value>
int compare(Comparer comparer, const Value& a, const Value& b) {
    return comparer(a, b);
}

// The order of the type's own `<`; what is not a number comes first.
struct NaturalOrder {
    template <class Value>
    int operator()(const Value& a, const Value& b) const {
        if constexpr (std::is_floating_point_v<Value>)
            if (std::isnan(a) || std::isnan(b)) return int(std::isnan(b)) - int(std::isnan(a));
        return a < b ? -1 : b < a ? 1 : 0;
    }
};

// The position of an element for which compare(element, key) is 0, else the complement (~) of the place where the key
// belongs. Of several equal elements it is the one that halving the list meets first.
template <class List, class Key, class Compare>
int binarySearchBy(const List& sorted, const Key& key, Compare compare) {
    int low = 0;
    int high = static_cast<int>(std::size(sorted)) - 1;
    while (low <= high) {
        const int middle = low + (high - low) / 2;
        const int order = compare(sorted[static_cast<std::size_t>(middle)], key);
        if (order == 0) return middle;
        if (order < 0)
            low = middle + 1;
        else
            high = middle - 1;
    }
    return ~low;
}
template <class List, class Comparer = NaturalOrder>
int binarySearch(const List& sorted, const typename List::value_type& item, Comparer comparer = {}) {
    return binarySearchBy(sorted, item, comparer);
}

// The positions 0 to count - 1 in the order that compare(a, b) gives them. Any comparison ends, also one that
// contradicts itself.
std::vector<std::size_t> SortedPositions(std::size_t count,
                                         const std::function<int(std::size_t, std::size_t)>& compare);

// In place and ascending, by what `key` makes of an element; equal ones keep their order. When the comparer throws, the
// list is as it was.
template <class List, class Comparer = NaturalOrder, class Key = std::identity>
void sort(List& list, Comparer comparer = {}, Key key = {}) {
    const std::vector<std::size_t> order = SortedPositions(std::size(list), [&](std::size_t a, std::size_t b) {
        return static_cast<int>(comparer(std::invoke(key, list[a]), std::invoke(key, list[b])));
    });
    std::vector<typename List::value_type> sorted;
    sorted.reserve(order.size());
    for (const std::size_t position : order) sorted.push_back(std::move(list[position]));
    std::move(sorted.begin(), sorted.end(), std::begin(list));
}

// In place, in another order at every call.
template <class List>
List& shuffle(List& list) {
    for (int n = static_cast<int>(std::size(list)); n > 1; --n)
        std::swap(list[static_cast<std::size_t>(Random::Get().Int(0, n))], list[static_cast<std::size_t>(n) - 1]);
    return list;
}

// Takes the element out of the list and answers it.
template <class Value>
Value takeAt(std::vector<Value>& list, int index) {
    Value taken = std::move(At(list, index));
    list.erase(list.begin() + index);
    return taken;
}
template <class Value>
void insertAll(std::vector<Value>& target, int index, const std::vector<Value>& source) {
    if (index < 0 || index > static_cast<int>(target.size())) throw IndexError("no place " + std::to_string(index));
    target.insert(target.begin() + index, source.begin(), source.end());
}
template <class Value>
void addAll(std::vector<Value>& target, const std::vector<Value>& source) {
    insertAll(target, static_cast<int>(target.size()), source);
}

// The value under the key, or the type's empty value.
template <class Map>
typename Map::mapped_type getOrNull(const Map& map, const typename Map::key_type& key) {
    const auto found = map.find(key);
    return found == map.end() ? typename Map::mapped_type() : found->second;
}
// The same, and the key is gone afterwards.
template <class Map>
typename Map::mapped_type takeValue(Map& map, const typename Map::key_type& key) {
    const auto node = map.extract(key);
    return node ? std::move(node.mapped()) : typename Map::mapped_type();
}
// What the factory makes of the key is stored, unless it is nothing.
template <class Map, class Factory>
typename Map::mapped_type getOrCreate(Map& map, const typename Map::key_type& key, Factory factory) {
    if (const auto found = map.find(key); found != map.end() && !isNull(found->second)) return found->second;
    typename Map::mapped_type made = factory(key);
    if (!isNull(made)) map.insert_or_assign(key, made);
    return made;
}

// Enumerations that are described by BOOST_DESCRIBE_ENUM.

// In ascending order of their values read as unsigned numbers, so negative ones come last.
template <class Enum>
std::vector<Enum> enumValues() {
    std::vector<Enum> values;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<Enum>>(
        [&values](auto member) { values.push_back(member.value); });
    std::ranges::sort(
        values, {}, [](Enum value) { return static_cast<std::make_unsigned_t<std::underlying_type_t<Enum>>>(value); });
    return values;
}
template <class Enum>
std::string enumName(Enum value) {
    return EnumText(value);
}
template <class Enum>
bool enumNameEquals(Enum value, std::string_view text) {
    const std::string_view name = EnumName(value);
    return !name.empty() && EqualsIgnoreCase(name, text);
}
// Upper and lower case count as the same. Throws ArgumentError, with the name as its message, when there is no such
// member.
template <class Enum>
Enum parseEnum(std::string_view name) {
    if (const std::optional<Enum> value = ParseEnum<Enum>(name, Letters::AnyCase)) return *value;
    throw ArgumentError(std::string(name));
}

}  // namespace CollectionUtils

}  // namespace hearth
