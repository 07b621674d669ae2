/*
 * Checks the conversions between bytes, hex, numbers and addresses and the shortening of texts,
 * mostly at their edges: leftover digits and bytes, negative values, and input that has to be
 * refused.
 */
#include "protocol/WireText.h"

#include <gtest/gtest.h>

#include "engine/base/Error.h"
#include "protocol/framing/Hex.h"

namespace hearth {
namespace {

TEST(WireText, BytesAndNumbers) {
    const std::vector<std::uint8_t> bytes{0x0A, 0xff, 0x80, 0x00, 0x01};
    // The eleventh digit has no partner and is dropped.
    EXPECT_EQ(ParseHex("0Aff8000017"), bytes);
    EXPECT_THROW(ParseHex("0A-1"), FormatError);
    EXPECT_EQ(HexText(bytes), "0AFF800001");
    EXPECT_EQ(HexText({}), "<none>");
    // Pairs are read highest byte first, so 80 00 becomes -32768; the fifth byte fills no pair and
    // is ignored.
    EXPECT_EQ(BytesToShorts(bytes), (std::vector<std::int16_t>{0x0AFF, -0x8000}));
    EXPECT_EQ(BytesToInts(bytes), (std::vector<std::int32_t>{0x0AFF8000}));
    EXPECT_EQ(ShortsToBytes(std::vector<std::int16_t>{-2}), (std::vector<std::uint8_t>{0xFF, 0xFE}));
    EXPECT_EQ(IntsToBytes(BytesToInts(bytes)), (std::vector<std::uint8_t>(bytes.begin(), bytes.begin() + 4)));
}

TEST(WireText, CutsBetweenCharacters) {
    EXPECT_EQ(Truncate("0123456789", 10), "0123456789");
    EXPECT_EQ(Truncate("0123456789", 5), "01...");
    EXPECT_EQ(Truncate("0123456789", 3), "...");
    // The limit counts characters and not bytes: one letter and three dots make 4, though they
    // take 5 bytes.
    EXPECT_EQ(Truncate("\u0416\u0416\u0416\u0416\u0416", 4), "\u0416...");
}

TEST(WireText, Addresses) {
    // 10 * 16777216 + 1 * 65536 + 2 * 256 + 3 = 167838211.
    EXPECT_EQ(ParseIPv4("10.1.2.3"), 167838211);
    EXPECT_EQ(FormatIPv4(ParseIPv4("255.0.0.1.9")), "255.0.0.1");
    for (const char* text : {"", "10.1.2", "10.1.2.256", "10.1.-2.3", "10..2.3"})
        EXPECT_THROW(ParseIPv4(text), FormatError);
    EXPECT_EQ(ResolveAddress("127.0.0.1"), "127.0.0.1");
    EXPECT_EQ(ResolveAddress("::1"), "::1");
    EXPECT_THROW(ResolveAddress("no such host"), Error);
}

}  // namespace
}  // namespace hearth
