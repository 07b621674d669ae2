#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace hearth {

// For messages about a name that nobody knows: ", did you mean "sprite"?" when one of the known ones is close to it,
// else nothing.
std::string Suggestion(std::string_view unknown, const std::vector<std::string_view>& known);

}  // namespace hearth
