#pragma once

#include <string>
#include <string_view>

namespace hearth::server {

// SHA-256, as a text of 64 letters and digits.
std::string Digest(std::string_view text);

}  // namespace hearth::server
