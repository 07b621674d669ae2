#pragma once

#include <boost/describe/enumerators.hpp>
#include <boost/mp11/algorithm.hpp>
#include <cstdint>
#include <optional>
#include <string_view>

#include "engine/base/Text.h"

// The members of enumerations that are described by BOOST_DESCRIBE_ENUM.
namespace hearth {

namespace record {

// How many of these numbers are members. The compiler writes "<Wood::Oak, (Wood)7>" for one that is and one that isn't.
template <class E, E... Numbers>
constexpr std::size_t CountMembers() {
    constexpr std::string_view text = __PRETTY_FUNCTION__;
    std::size_t others = 0;
    for (std::size_t i = 1; i < text.size(); ++i) others += text[i - 1] == ')' && text[i] >= '-' && text[i] <= '9';
    return sizeof...(Numbers) - others;
}

// Whether BOOST_DESCRIBE_ENUM names them all. Whoever is missing there mostly has the number after another's.
template <class E>
inline constexpr bool ListsEveryMember = []<template <class...> class List, class... Member>(List<Member...>) {
    constexpr auto isListed = [](E number) { return ((Member::value == number) || ...); };
    constexpr auto next = [](E number) { return static_cast<E>(static_cast<std::int64_t>(number) + 1); };
    return CountMembers<E, next(Member::value)...>() == (std::size_t{isListed(next(Member::value))} + ...);
}(boost::describe::describe_enumerators<E>());

}  // namespace record

// Nothing for a number that has no member.
template <class E>
std::string_view EnumName(E value) {
    static_assert(record::ListsEveryMember<E>, "a member is missing in BOOST_DESCRIBE_ENUM: it would have no name");
    std::string_view name;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<E>>([&](auto member) {
        if (member.value == value && name.empty()) name = member.name;
    });
    return name;
}

enum class Letters { Exact, AnyCase };

template <class E>
std::optional<E> ParseEnum(std::string_view name, Letters letters = Letters::Exact) {
    static_assert(record::ListsEveryMember<E>, "a member is missing in BOOST_DESCRIBE_ENUM: nobody could name it");
    std::optional<E> value;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<E>>([&](auto member) {
        const bool isSame = letters == Letters::Exact ? member.name == name : EqualsIgnoreCase(member.name, name);
        if (isSame && !value) value = member.value;
    });
    return value;
}

}  // namespace hearth
