/*
 * Checks that described enums turn into names and back, with a numbered name for unknown values
 * and a search that ignores case.
 */
#include "engine/base/Enum.h"

#include <gtest/gtest.h>

namespace hearth {
namespace {

enum class Mood { CALM = 0, Merry = 3, Sad = -1 };
BOOST_DESCRIBE_ENUM(Mood, Sad, CALM, Merry)

TEST(Enum, NamesItsMembersAndFindsThemByName) {
    EXPECT_EQ(EnumName(Mood::Merry), "Merry");
    EXPECT_EQ(EnumName(static_cast<Mood>(99)), "Undefined#99");
    EXPECT_EQ(ParseEnum<Mood>("calm"), Mood::CALM);
    EXPECT_EQ(ParseEnum<Mood>(""), std::nullopt);
    // Sad is described first and yet comes last, so the members do not keep the order of the
    // description.
    EXPECT_EQ(EnumMembers<Mood>().back().value, Mood::Sad);
}

}  // namespace
}  // namespace hearth
