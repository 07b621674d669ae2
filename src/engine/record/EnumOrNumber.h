#pragma once

#include "engine/record/Enum.h"

namespace hearth {

// ParseEnum for tables that may say the number instead, also one that has no member.
template <class E>
std::optional<E> ParseEnumOrNumber(std::string_view text, Letters letters = Letters::Exact) {
    if (const std::optional<E> member = ParseEnum<E>(text, letters)) return member;
    const auto number = ParseInt(text);
    return number ? std::optional(static_cast<E>(*number)) : std::nullopt;
}

}  // namespace hearth
