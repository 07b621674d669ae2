#include "protocol/framing/Utf8.h"

#include <cstdint>

namespace hearth {

namespace {

// What may follow a first byte: how many bytes, and the range of the second (it keeps out overlong forms, surrogates
// and what lies beyond U+10FFFF).
struct Sequence {
    int following;
    std::uint8_t low, high;
};

Sequence SequenceOf(std::uint8_t first) {
    if (first < 0x80) return {0, 0, 0};
    if (first >= 0xC2 && first <= 0xDF) return {1, 0x80, 0xBF};
    if (first == 0xE0) return {2, 0xA0, 0xBF};
    if (first == 0xED) return {2, 0x80, 0x9F};
    if (first >= 0xE1 && first <= 0xEF) return {2, 0x80, 0xBF};
    if (first == 0xF0) return {3, 0x90, 0xBF};
    if (first >= 0xF1 && first <= 0xF3) return {3, 0x80, 0xBF};
    if (first == 0xF4) return {3, 0x80, 0x8F};
    return {-1, 0, 0};
}

}  // namespace

std::string FromUtf8(std::string_view bytes) {
    const auto at = [&](std::size_t index) { return static_cast<std::uint8_t>(bytes[index]); };
    std::string text;
    text.reserve(bytes.size());
    for (std::size_t begin = 0; begin < bytes.size();) {
        auto [following, low, high] = SequenceOf(at(begin));
        std::size_t end = begin + 1;
        for (; following > 0 && end < bytes.size(); --following, ++end, low = 0x80, high = 0xBF)
            if (at(end) < low || at(end) > high) break;
        if (following == 0)
            text.append(bytes, begin, end - begin);
        else
            text += "\xEF\xBF\xBD";
        begin = end;
    }
    return text;
}

}  // namespace hearth
