#pragma once

#include <string>
#include <string_view>

namespace hearth {

// Bytes from outside as a text: each malformed sequence becomes one U+FFFD, all else stays as it is.
std::string FromUtf8(std::string_view bytes);

}  // namespace hearth
