#pragma once

#include <algorithm>
#include <boost/describe/enum.hpp>
#include <boost/describe/enumerators.hpp>
#include <boost/mp11/algorithm.hpp>
#include <optional>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/base/Text.h"

namespace hearth {

// Names for the members of an enumeration that was described with BOOST_DESCRIBE_ENUM or BOOST_DEFINE_ENUM_CLASS.

template <class Enum>
struct EnumMember {
    Enum value;
    const char* name;
};

// All members in ascending order of their values read as unsigned numbers, so negative ones come last.
template <class Enum>
const std::vector<EnumMember<Enum>>& EnumMembers() {
    static const std::vector<EnumMember<Enum>> members = [] {
        std::vector<EnumMember<Enum>> list;
        const auto number = [](const EnumMember<Enum>& member) {
            return static_cast<std::make_unsigned_t<std::underlying_type_t<Enum>>>(member.value);
        };
        boost::mp11::mp_for_each<boost::describe::describe_enumerators<Enum>>([&](auto described) {
            const EnumMember<Enum> member{described.value, described.name};
            list.insert(std::ranges::upper_bound(list, number(member), {}, number), member);
        });
        return list;
    }();
    return members;
}

// The member's name, for logs and texts; "Undefined#99" for a number that is none of them.
template <class Enum>
std::string EnumName(Enum value) {
    for (const auto& member : EnumMembers<Enum>())
        if (member.value == value) return member.name;
    return "Undefined#" + std::to_string(+static_cast<std::underlying_type_t<Enum>>(value));
}

// Upper and lower case count as the same.
template <class Enum>
std::optional<Enum> ParseEnum(std::string_view name) {
    for (const auto& member : EnumMembers<Enum>())
        if (EqualsIgnoreCase(member.name, name)) return member.value;
    return std::nullopt;
}

}  // namespace hearth
