#pragma once

#include <boost/describe/enumerators.hpp>
#include <boost/mp11/algorithm.hpp>
#include <optional>
#include <string_view>

#include "engine/base/Text.h"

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
    std::optional<E> value;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<E>>([&](auto member) {
        const bool isSame = letters == Letters::Exact ? member.name == name : EqualsIgnoreCase(member.name, name);
        if (isSame && !value) value = member.value;
    });
    return value;
}

}  // namespace hearth
