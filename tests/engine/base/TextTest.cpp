/*
 * Checks the formatting, parsing and cutting of text, whose results must not depend on the locale
 * of the machine. Formats follow the patterns known from .NET, and bad ones either throw or come
 * back unchanged, depending on the function called.
 */
#include "engine/base/Text.h"

#include <gtest/gtest.h>

#include <limits>

#include "engine/base/Error.h"

namespace hearth {
namespace {

TEST(Text, FormatsValuesWithoutALocale) {
    // The 7042 milliseconds make 7.042 seconds, so the time is 14:05:07.042. An offset of -570
    // minutes shows it as 04:35:07, and one of 10 hours passes midnight, hence "00+10".
    const DateTime moment = std::chrono::sys_days(std::chrono::year(2026) / 3 / 9) + std::chrono::hours(14) +
                            std::chrono::minutes(5) + std::chrono::milliseconds(7042);
    // Halves round away from zero, so 0.25 gives "0.3", and a negative value that rounds to zero
    // loses its sign. A nullptr gives no text at all.
    const struct {
        std::string text, expected;
    } cases[] = {
        {Format("{0} of {1}", 3, "ten"), "3 of ten"},
        {Format("{{{0}}}", 1), "{1}"},
        {Format("{0}{1}{2}", nullptr, true, false), "TrueFalse"},
        {Format("{0:0.00}", 5), "5.00"},
        {Format("{0:0.#0}", 5.5), "5.50"},
        {Format("{0:0.##}", 5.5), "5.5"},
        {Format("{0:0.0}", 0.25), "0.3"},
        {Format("{0:0.0}", -0.04), "0.0"},
        {Format("{0:0}", 9.99), "10"},
        {Format("{0:0.000}", 0.0005), "0.001"},
        {Format("{0:00.0}", 3.14f), "03.1"},
        {Format("{0:#,##0}", 1234567), "1,234,567"},
        {Format("{0:N0}", -1234), "-1,234"},
        {Format("{0:D3}", -7), "-007"},
        {Format("{0:X4}", 255), "00FF"},
        {Format("{0:yyyy-MM-dd-HH:mm:ss.fff}", moment), "2026-03-09-14:05:07.042"},
        {Format("{0:yyyy-MM-dd HH:mm:sszzz}", TextValue(moment, std::chrono::minutes(-570))),
         "2026-03-09 04:35:07-09:30"},
        {Format("{0:HHzz}", TextValue(moment, std::chrono::hours(10))), "00+10"},
        {Format("{0:G17}", 0.1), "0.10000000000000001"},
        {Format("{0:G3}", 12.25f), "12.3"},
        {Format("{0:G3}", 1234.0), "1.23E+03"},
        {ToText(0.1), "0.1"},
        {ToText(0.1f), "0.1"},
        {ToText(1e17), "1E+17"},
        {ToText(-12.5), "-12.5"},
        {ToText(0.00001), "1E-05"},
        {ToText(100.0), "100"},
        {ToText(std::numeric_limits<double>::quiet_NaN()), "NaN"},
    };
    for (const auto& c : cases) EXPECT_EQ(c.text, c.expected);
}

TEST(Text, RefusesMalformedFormatsAndShowsTranslationsAsTheyAre) {
    // With a single argument, "{1}" is as wrong as a missing brace, since the index points past
    // the end.
    for (const char* format : {"{0", "}", "{1}", "{x}", "{-1}"}) {
        EXPECT_THROW(Format(format, 1), FormatError) << format;
        EXPECT_EQ(FormatOrPlain(format, 1), format);
    }
}

TEST(Text, ParsesWholeTextsOnly) {
    EXPECT_EQ(ParseInt(" +12\n"), 12);
    EXPECT_EQ(ParseDouble("2.5"), 2.5);
    // 2147483648 is one more than an int can hold. Spaces around a number are accepted, those
    // inside it are not.
    for (const char* text : {"", " ", "12x", "1 2", "2147483648", "+-1", "1,5"}) EXPECT_FALSE(ParseInt(text)) << text;
    EXPECT_FALSE(ParseDouble("2,5"));
}

TEST(Text, CutsAndReplaces) {
    EXPECT_EQ(Split(",a,,b", ','), (std::vector<std::string_view>{"", "a", "", "b"}));
    // An empty text still gives one piece, which is empty.
    EXPECT_EQ(Split("", ','), std::vector<std::string_view>{""});
    // The text put in is not searched again, or the result would shrink to "ab".
    EXPECT_EQ(Replace("aaab", "aa", "a"), "aab");
    EXPECT_EQ(Replace("ab", "", "x"), "ab");
    EXPECT_TRUE(EqualsIgnoreCase("Energy_1", "ENERGY_1"));
    // These two differ by the same single bit as upper and lower case letters, but are not
    // letters.
    EXPECT_FALSE(EqualsIgnoreCase("@", "`"));
    EXPECT_FALSE(EqualsIgnoreCase("energy", "energy "));
}

}  // namespace
}  // namespace hearth
