/*
 * Puts the two-byte encoding number before the text and takes it off again.
 */
#include "data/store/TableFile.h"

#include <cstdint>

#include "engine/base/Error.h"
#include "engine/base/Text.h"
#include "engine/record/Gzip.h"

namespace hearth {

std::string PackTable(std::string_view json) {
    // The length is given because the text would otherwise end at the zero byte.
    return std::string("\1\0", 2) + GzipBytes(json);
}

std::string UnpackTable(std::string_view file) {
    if (file.size() < 2) throw FormatError("the file has only " + std::to_string(file.size()) + " bytes");
    // Bytes 01 00 give 1. FF FF gives -1, which is refused below.
    const auto encoding =
        static_cast<std::int16_t>(static_cast<std::uint8_t>(file[0]) | static_cast<std::uint8_t>(file[1]) << 8);
    file.remove_prefix(2);
    if (encoding == 0) return std::string(file);
    if (encoding == 1) return GunzipBytes(file);
    throw FormatError(Format("Unsupported encoding {0}", encoding));
}

}  // namespace hearth
