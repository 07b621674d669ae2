#pragma once

#include <boost/describe/members.hpp>
#include <string>
#include <type_traits>

#include "core/collections/EnumText.h"
#include "engine/base/Text.h"
#include "engine/base/TypeName.h"
#include "engine/record/LogText.h"

namespace hearth {

// How one element reads in a list, a message or the log: numbers and texts as they are, enumerations by name, records
// by their fields, others by their own ToString(). What is missing gives an empty text.
template <class Value>
std::string ElementText(const Value& value) {
    constexpr bool isText = std::is_convertible_v<const Value&, std::string_view>;
    if constexpr (!isText && requires { value.has_value(); })
        return value ? ElementText(*value) : std::string();
    else if constexpr (!isText && requires {
                           *value;
                           value == nullptr;
                       })
        return value == nullptr ? std::string() : ElementText(*value);
    else if constexpr (std::is_constructible_v<TextValue, const Value&>)
        return TextValue(value).ToText();
    else if constexpr (requires { value.ToString(); })
        return value.ToString();
    else if constexpr (std::is_enum_v<Value>)
        return EnumText(value);
    else if constexpr (boost::describe::has_describe_members<Value>::value)
        return LogText(value);
    else
        return TypeName(typeid(Value));
}

}  // namespace hearth
