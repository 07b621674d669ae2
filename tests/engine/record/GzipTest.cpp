/*
 * Packs byte strings, unpacks them again, and damages packed ones to see each refused with
 * FormatError.
 */
#include "engine/record/Gzip.h"

#include <gtest/gtest.h>

#include "engine/base/Error.h"

namespace hearth {
namespace {

TEST(Gzip, GivesBackWhatWasPacked) {
    for (const std::string& bytes : {std::string(), std::string("a"), std::string(5000000, 'x')})
        EXPECT_EQ(GunzipBytes(GzipBytes(bytes)), bytes);
    EXPECT_EQ(GunzipBytes(GzipBytes("one ") + GzipBytes("") + GzipBytes("two")), "one two");
}

TEST(Gzip, RefusesWhatIsDamagedOrTooLarge) {
    const std::string packed = GzipBytes("some text that is long enough to be packed, packed, packed");
    std::string changed = packed;
    // A gzip stream ends with a four-byte checksum and a four-byte length, so this flips one bit
    // of the checksum.
    changed[packed.size() - 6] ^= 1;
    std::string lyingLength = packed;
    // The last byte is the highest of the length, which now claims about 2 GB.
    lyingLength[packed.size() - 1] = 0x7F;
    for (const std::string& bad :
         {std::string(), std::string("plain"), packed.substr(0, packed.size() - 1), packed + "x", changed, lyingLength})
        EXPECT_THROW(GunzipBytes(bad), FormatError);
    const std::string bomb = GzipBytes(std::string(1000000, '\0'));
    EXPECT_THROW(GunzipBytes(bomb, 999999), FormatError);
    EXPECT_EQ(GunzipBytes(bomb, 1000000).size(), 1000000u);
}

}  // namespace
}  // namespace hearth
