#pragma once

#include <algorithm>
#include <boost/describe/enumerators.hpp>
#include <boost/mp11/algorithm.hpp>
#include <optional>
#include <string_view>

// The members of enumerations that are described by BOOST_DESCRIBE_ENUM.
namespace hearth {

// Nothing for a number that has no member.
template <class E>
std::string_view EnumName(E value) {
    std::string_view name;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<E>>([&](auto member) {
        if (member.value == value && name.empty()) name = member.name;
    });
    return name;
}

enum class Letters { Exact, AnyCase };

template <class E>
std::optional<E> ParseEnum(std::string_view name, Letters letters = Letters::Exact) {
    const auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; };
    std::optional<E> value;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<E>>([&](auto member) {
        const std::string_view candidate = member.name;
        const bool isSame = letters == Letters::Exact
                                ? candidate == name
                                : std::equal(candidate.begin(), candidate.end(), name.begin(), name.end(),
                                             [&](char a, char b) { return lower(a) == lower(b); });
        if (isSame && !value) value = member.value;
    });
    return value;
}

}  // namespace hearth
