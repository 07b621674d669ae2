/*
 * Shared settings and assertion helpers are checked here, from the reading of a number to the
 * telling of a failure. Both keep their state in static members, so a test that changes them puts
 * them back at its end.
 */
#include <gtest/gtest.h>

#include "core/AssertUtils.h"
#include "core/GameSettings.h"

namespace hearth {
namespace {

TEST(GameSettings, TakesOnlyPositiveNumbersAsTheIncomeShare) {
    // A refused text leaves the former value, here 0.65, in place. A decimal comma, an infinity
    // and an empty text are refused as well.
    for (const char* text : {"0", "-1", "abc", "nan", "inf", "0,7", ""}) {
        GameSettings::SetNetIncomeCoeffAsString(text);
        EXPECT_EQ(GameSettings::NetIncomeCoeffAsString(), "0.65") << text;
    }
    GameSettings::SetNetIncomeCoeffAsString("1.5");
    EXPECT_EQ(GameSettings::NetIncomeCoeff, 1.5);
    GameSettings::NetIncomeCoeff = 0.65;
}

TEST(GameSettings, KnowsTheTrackingFlags) {
    // Bit 28 turns off all three trackers, bit 24 spares the other two but not them for fb, and
    // lower bits leave everything on.
    const struct {
        int flag;
        bool fb, others;
    } cases[] = {{1 << 28, false, false}, {1 << 24, true, false}, {1 << 23, true, true}, {1, true, true}};
    for (const auto& c : cases) {
        EXPECT_EQ(GameSettings::HasFbExtraTrackingFlag(c.flag), c.fb);
        EXPECT_EQ(GameSettings::HasAppsFlyerExtraTrackingFlag(c.flag), c.others);
        EXPECT_EQ(GameSettings::HasFirebaseExtraTrackingFlag(c.flag), c.others);
    }
}

TEST(AssertUtils, TellsAndThrows) {
    std::string heard;
    AssertUtils::OnFailure.Add([&heard](const std::string& trace, const std::string& message) {
        // The mark tells whether the trace names this source file: "!" if it does, "?" if not.
        heard += message + (trace.find("SettingsTest.cpp") != std::string::npos ? "!" : "?");
    });
    AssertUtils::IsTrue(true, "no");
    EXPECT_THROW(AssertUtils::IsFalse(true, "a"), AssertionError);
    // Without the exception the listeners must still hear of the failure, hence the "b!" at the
    // end.
    AssertUtils::ThrowOnFailure = false;
    AssertUtils::IsTrue(false, "b");
    EXPECT_EQ(heard, "a!b!");
    AssertUtils::ThrowOnFailure = true;
    AssertUtils::OnFailure.Clear();
}

}  // namespace
}  // namespace hearth
