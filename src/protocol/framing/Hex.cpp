/*
 * Renders bytes as hexadecimal text, the high half of each byte first, so 47 becomes "2F".
 */
#include "protocol/framing/Hex.h"

namespace hearth {

std::string ToHex(std::span<const std::uint8_t> bytes) {
    static constexpr char digits[] = "0123456789ABCDEF";
    std::string text;
    text.reserve(2 * bytes.size());
    for (const std::uint8_t byte : bytes) {
        text += digits[byte >> 4];
        text += digits[byte & 15];
    }
    return text;
}

std::string ByteArrayText(std::span<const std::uint8_t> bytes, bool full) {
    // 128 bytes are still shown whole; 129 give "129 bytes (0x", the first 64 bytes as 128 digits,
    // and "...)".
    if (full || bytes.size() <= 128) return "0x" + ToHex(bytes);
    return std::to_string(bytes.size()) + " bytes (0x" + ToHex(bytes.first(64)) + "...)";
}

std::string HexText(std::span<const std::uint8_t> bytes) {
    return bytes.empty() ? "<none>" : ToHex(bytes);
}

}  // namespace hearth
