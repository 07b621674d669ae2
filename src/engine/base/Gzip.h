#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace hearth {

// Whole buffers of bytes to gzip and back, readable by and from any gzip tool. Safe from any thread.
std::string Gzip(std::string_view bytes);

// Throws FormatError for what is not gzip or is damaged, and for what would unpack to more than `largest` bytes.
std::string Gunzip(std::string_view packed, std::size_t largest = 256 << 20);

}  // namespace hearth
