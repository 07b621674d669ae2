#pragma once

#include <string>
#include <string_view>

namespace hearth {

// The file of a table: a number of two bytes, the low one first, that says how its JSON text is packed (0 for plain, 1
// for gzip), and then the text.
std::string PackTable(std::string_view json);
// Throws FormatError for anything else.
std::string UnpackTable(std::string_view file);

}  // namespace hearth
