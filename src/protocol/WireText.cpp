#include "protocol/WireText.h"

#include <arpa/inet.h>
#include <netdb.h>

#include <charconv>
#include <memory>

#include "engine/base/Error.h"
#include "engine/base/Text.h"

namespace hearth {
namespace {

template <class Number>
std::vector<Number> FromBytes(std::span<const std::uint8_t> bytes) {
    std::vector<Number> numbers(bytes.size() / sizeof(Number));
    for (std::size_t i = 0; i < numbers.size() * sizeof(Number); ++i) {
        Number& number = numbers[i / sizeof(Number)];
        number = static_cast<Number>(static_cast<std::uint32_t>(number) << 8 | bytes[i]);
    }
    return numbers;
}

template <class Number>
std::vector<std::uint8_t> ToBytes(std::span<const Number> numbers) {
    std::vector<std::uint8_t> bytes;
    for (const Number number : numbers)
        for (int shift = 8 * sizeof(Number) - 8; shift >= 0; shift -= 8)
            bytes.push_back(static_cast<std::uint8_t>(number >> shift));
    return bytes;
}

}  // namespace

std::vector<std::uint8_t> ParseHex(std::string_view text) {
    std::vector<std::uint8_t> bytes(text.size() / 2);
    for (std::size_t i = 0; i < bytes.size(); ++i) {
        const char* digits = text.data() + 2 * i;
        if (std::from_chars(digits, digits + 2, bytes[i], 16).ptr != digits + 2)
            throw FormatError("not two hexadecimal digits: " + std::string(digits, 2));
    }
    return bytes;
}

std::vector<std::int16_t> BytesToShorts(std::span<const std::uint8_t> bytes) {
    return FromBytes<std::int16_t>(bytes);
}
std::vector<std::int32_t> BytesToInts(std::span<const std::uint8_t> bytes) {
    return FromBytes<std::int32_t>(bytes);
}
std::vector<std::uint8_t> ShortsToBytes(std::span<const std::int16_t> numbers) {
    return ToBytes(numbers);
}
std::vector<std::uint8_t> IntsToBytes(std::span<const std::int32_t> numbers) {
    return ToBytes(numbers);
}

std::string Truncate(std::string_view text, int longest) {
    // Where each character begins; the others are its further bytes.
    std::vector<std::size_t> starts;
    for (std::size_t i = 0; i < text.size(); ++i)
        if ((text[i] & 0xC0) != 0x80) starts.push_back(i);
    if (longest >= static_cast<long long>(starts.size())) return std::string(text);
    return std::string(text.substr(0, longest > 3 ? starts[longest - 3] : 0)) + "...";
}

std::int32_t ParseIPv4(std::string_view text) {
    std::uint32_t address = 0;
    std::string_view rest = text;
    for (int i = 0; i < 4; ++i) {
        const std::size_t end = rest.find('.');
        const auto part = ParseInt(rest.substr(0, end));
        if (!part || *part < 0 || *part > 255 || (i < 3 && end == rest.npos))
            throw FormatError("not an IPv4 address: " + std::string(text));
        address = address << 8 | static_cast<std::uint32_t>(*part);
        rest.remove_prefix(std::min(rest.size(), end == rest.npos ? rest.size() : end + 1));
    }
    return static_cast<std::int32_t>(address);
}

std::string FormatIPv4(std::int32_t address) {
    const std::uint32_t bits = static_cast<std::uint32_t>(address);
    return Format("{0}.{1}.{2}.{3}", bits >> 24, bits >> 16 & 255, bits >> 8 & 255, bits & 255);
}

std::string ResolveAddress(const std::string& host) {
    addrinfo wanted{};
    wanted.ai_socktype = SOCK_STREAM;
    addrinfo* found = nullptr;
    if (const int error = getaddrinfo(host.c_str(), nullptr, &wanted, &found))
        throw Error(host + ": " + gai_strerror(error));
    const std::unique_ptr<addrinfo, decltype(&freeaddrinfo)> guard(found, &freeaddrinfo);
    char text[NI_MAXHOST];
    if (const int error =
            getnameinfo(found->ai_addr, found->ai_addrlen, text, sizeof(text), nullptr, 0, NI_NUMERICHOST))
        throw Error(host + ": " + gai_strerror(error));
    return text;
}

}  // namespace hearth
