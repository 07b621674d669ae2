#pragma once

#include <cstdint>
#include <span>
#include <string>

namespace hearth {

// Two upper-case digits a byte.
std::string ToHex(std::span<const std::uint8_t> bytes);

// For log lines: "0x…" of up to 128 bytes or, in full, of any number; else their number and the first 64.
std::string ByteArrayText(std::span<const std::uint8_t> bytes, bool full = false);
// ToHex, and "<none>" for no bytes.
std::string HexText(std::span<const std::uint8_t> bytes);

}  // namespace hearth
