#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// Numbers, bytes and addresses in the text forms of the protocol. What cannot be read throws FormatError.
namespace hearth {

// Two digits a byte, of either case; a single one at the end is ignored. ToHex in framing/Hex.h is the way back.
std::vector<std::uint8_t> ParseHex(std::string_view text);

// Whole numbers with their highest byte first. Bytes at the end that make no whole number are ignored.
std::vector<std::int16_t> BytesToShorts(std::span<const std::uint8_t> bytes);
std::vector<std::int32_t> BytesToInts(std::span<const std::uint8_t> bytes);
std::vector<std::uint8_t> ShortsToBytes(std::span<const std::int16_t> numbers);
std::vector<std::uint8_t> IntsToBytes(std::span<const std::int32_t> numbers);

// At most `longest` characters, the last three of which are dots when something was cut off.
std::string Truncate(std::string_view text, int longest);

// "10.1.2.3" as one number, its first part highest; so from 128.0.0.0 on it is negative.
std::int32_t ParseIPv4(std::string_view text);
std::string FormatIPv4(std::int32_t address);
// The text itself when it is an address, else the first one that the name stands for. Waits for the answer.
std::string ResolveAddress(const std::string& host);

}  // namespace hearth
