/*
 * Checks that Gunzip undoes Gzip, reads data packed by another program and throws FormatError for
 * damaged or oversized input.
 */
#include "engine/base/Gzip.h"

#include <gtest/gtest.h>

#include "engine/base/Error.h"

namespace hearth {
namespace {

// "hearth" and a line end, packed by the gzip program.
constexpr char FromTheGzipProgram[] =
    "\x1f\x8b\x08\x00\x00\x00\x00\x00\x00\x03\xcb\x48\x4d\x2c\x2a\xc9\xe0\x02\x00\xc2\xbd\x61\x06\x07\x00\x00\x00";

TEST(Gzip, GivesBackWhatItPacked) {
    std::string large;
    // The unsigned product wraps around, which is well defined, and gives varied bytes that pack
    // less easily than the run of zeros.
    for (unsigned i = 0; i < 3'000'000; ++i) large += static_cast<char>(i * i >> 7);
    for (const std::string& text : {std::string(), std::string("x"), std::string(5'000'000, '\0'), large})
        EXPECT_EQ(Gunzip(Gzip(text)), text);
    EXPECT_LT(Gzip("").size(), 24u);
}

TEST(Gzip, ReadsOtherToolsSeveralMembersAndIgnoresWhatFollows) {
    // The length is given because the data holds zero bytes; read as a C string it would end after
    // three.
    const std::string packed(FromTheGzipProgram, sizeof(FromTheGzipProgram) - 1);
    EXPECT_EQ(Gunzip(packed), "hearth\n");
    EXPECT_EQ(Gunzip(packed + Gzip(std::string(1000, 'a')) + packed + "tail"),
              "hearth\n" + std::string(1000, 'a') + "hearth\n");
}

TEST(Gzip, RefusesDamageAndBombs) {
    std::string packed = Gzip("a text that is long enough to be worth the effort, the effort, the effort");
    EXPECT_THROW(Gunzip(""), FormatError);
    EXPECT_THROW(Gunzip("not gzip at all, not gzip at all"), FormatError);
    // Cuts off the 8 bytes of check sum and length and one byte of the packed data.
    EXPECT_THROW(Gunzip(packed.substr(0, packed.size() - 9)), FormatError);
    packed[packed.size() - 5] ^= 1;  // the check sum
    EXPECT_THROW(Gunzip(packed), FormatError);
    // The limit is inclusive: 1001 bytes are refused and 1000 pass.
    EXPECT_THROW(Gunzip(Gzip(std::string(1001, 'a')), 1000), FormatError);
    EXPECT_EQ(Gunzip(Gzip(std::string(1000, 'a')), 1000).size(), 1000u);
}

}  // namespace
}  // namespace hearth
