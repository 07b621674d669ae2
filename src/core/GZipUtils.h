#pragma once

#include <string>
#include <string_view>

#include "engine/record/Gzip.h"

namespace hearth::GZipUtils {

inline std::string Compress(std::string_view data) {
    return GzipBytes(data);
}

// Throws FormatError for what is damaged or no gzip at all. No table of the game comes near the limit.
inline std::string Decompress(std::string_view data) {
    return GunzipBytes(data, 256 << 20);
}

}  // namespace hearth::GZipUtils
