#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace hearth {

// The most that GunzipBytes gives back, unless told otherwise: what comes from outside may unpack to anything.
inline constexpr std::size_t largestUnpacked = 64 << 20;

// Compresses the whole text into one gzip member, also an empty one.
std::string GzipBytes(std::string_view bytes);

// Throws FormatError for anything but one or more whole, sound gzip members, and for more than `limit` bytes of output.
std::string GunzipBytes(std::string_view packed, std::size_t limit = largestUnpacked);

}  // namespace hearth
