#pragma once

#include <boost/describe/enumerators.hpp>
#include <boost/mp11/algorithm.hpp>
#include <string_view>
#include <vector>

namespace hearth {

// Of all members of an enumeration that is described by BOOST_DESCRIBE_ENUM, for messages about a name that is none.
template <class E>
std::vector<std::string_view> EnumNames() {
    std::vector<std::string_view> names;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<E>>(
        [&](auto member) { names.push_back(member.name); });
    return names;
}

}  // namespace hearth
