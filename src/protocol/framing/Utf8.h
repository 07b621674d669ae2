#pragma once

#include <cstdint>
#include <span>
#include <string>

namespace hearth {

// Bytes from outside as a text: each malformed sequence becomes one U+FFFD, all else stays as it is.
std::string FromUtf8(std::span<const std::uint8_t> bytes);

}  // namespace hearth
