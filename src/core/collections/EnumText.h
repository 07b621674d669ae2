#pragma once

#include <string>
#include <type_traits>

#include "engine/record/Enum.h"

namespace hearth {

// The member's name; "Undefined#99" for a number that is none of them.
template <class Enum>
std::string EnumText(Enum value) {
    const std::string_view name = EnumName(value);
    if (!name.empty()) return std::string(name);
    return "Undefined#" + std::to_string(+static_cast<std::underlying_type_t<Enum>>(value));
}

}  // namespace hearth
