/*
 * Durations become texts and clock times become numbers here. The formatter is checked against
 * tables of seconds, with its labels shortened first so that the expected texts stay readable. The
 * time helpers are checked on a clock that the test holds still, moves by hand and lets go at the
 * end.
 */
#include <gtest/gtest.h>

#include "core/time/DurationFormatter.h"
#include "core/time/TimeUtils.h"
#include "engine/base/Text.h"

namespace hearth {
namespace {

using namespace std::chrono_literals;
using namespace DurationFormatter;

// Without a language the labels read as their terms.
std::string Short(std::string text) {
    // The order matters: "MinutesShort" is the beginning of "MinutesShortest", and if it were
    // replaced first, "minest" would be left over.
    for (const auto& [term, letter] : {std::pair("DaysShort", "d"),
                                       {"HoursShort", "h"},
                                       {"MinutesShortest", "m"},
                                       {"MinutesShort", "min"},
                                       {"SecondsShort", "s"}})
        text = Replace(text, term, letter);
    return text;
}

TEST(DurationFormatter, WritesEveryCountdownInItsForms) {
    // The rows stand on both sides of the points where a form changes: a minute, an hour, a day
    // and ten days. So 863999 seconds are still 9 days 23:59:59, and one more makes 10 days. A
    // negative duration reads like zero.
    const struct {
        std::int64_t seconds;
        std::string clock, daysClock, units, brief, briefWithoutSeconds;
    } cases[] = {
        {-5, "00", "00:00:00", "00 s", "00 s", "00 s"},
        {0, "00", "00:00:00", "00 s", "00 s", "00 s"},
        {5, "05", "00:00:05", "05 s", "05 s", "05 s"},
        {59, "59", "00:00:59", "59 s", "59 s", "59 s"},
        {60, "01:00", "00:01:00", "01 m 00 s", "01 min 00 s", "01 min"},
        {125, "02:05", "00:02:05", "02 m 05 s", "02 min 05 s", "02 min"},
        {3600, "1:00:00", "01:00:00", "01 h 00 m", "01 h 00 min", "01 h 00 min"},
        {3601, "1:00:01", "01:00:01", "01 h 00 m", "01 h 00 min", "01 h 00 min"},
        {3725, "1:02:05", "01:02:05", "01 h 02 m", "01 h 02 min", "01 h 02 min"},
        {86400, "24:00:00", "01 00:00:00", "1 d 00 h 00 m", "1 d 00 h", "1 d 00 h"},
        {90061, "25:01:01", "01 01:01:01", "1 d 01 h 01 m", "1 d 01 h", "1 d 01 h"},
        {863999, "239:59:59", "09 23:59:59", "9 d 23 h 59 m", "9 d 23 h", "9 d 23 h"},
        {864000, "240:00:00", "10 00:00:00", "10 d 00 h 00 m", "10 d 00 h", "10 d 00 h"},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(FormatClock(c.seconds), c.clock);
        EXPECT_EQ(FormatDaysClock(c.seconds), c.daysClock);
        // Seconds are asked for below an hour and left out from there on, which is why 3601 reads
        // "01 h 00 m".
        EXPECT_EQ(Short(FormatUnits(c.seconds, {.showSeconds = c.seconds < 3600})), c.units);
        EXPECT_EQ(Short(FormatShort(c.seconds)), c.brief);
        EXPECT_EQ(Short(FormatShort(c.seconds, true)), c.briefWithoutSeconds);
    }
    // Days are written here although there are none; without the second argument the same 59
    // seconds have no day part.
    EXPECT_EQ(FormatDaysClock(59, true), "00 00:00:59");
    EXPECT_EQ(OnTwoLines("1 d 01 h 01 m"), "1 d\n01 h 01 m");
    EXPECT_EQ(OnTwoLines("05 s"), "05 s");
}

TEST(DurationFormatter, LeavesOutAndForcesUnits) {
    // In the first row 3601 seconds hold no whole minute, so nonZeroOnly drops the minutes and the
    // second follows the hour directly. With no options at all, zero seconds give an empty text.
    const struct {
        std::int64_t seconds;
        Units units;
        std::string expected;
    } cases[] = {
        {3601, {.showHours = false, .nonZeroOnly = true}, "01 h 01 s"},
        {90061, {.firstOnly = true}, "1 d"},
        {125, {.firstOnly = true}, "02 m"},
        {125, {.showSeconds = true, .zeroPad = false}, "2 m 5 s"},
        {5, {.forceDays = true, .forceHours = true}, "0 d 00 h"},
        {90061, {.showDays = false}, "01 h 01 m"},
        {0, {}, ""},
    };
    for (const auto& c : cases) EXPECT_EQ(Short(FormatUnits(c.seconds, c.units)), c.expected) << c.seconds;
}

TEST(TimeUtils, TurnsTimesIntoNumbersAndTexts) {
    const DateTime day = std::chrono::sys_days(std::chrono::year(2000) / 1 / 9);
    // 9 January becomes 109: the month, then the day in two digits.
    EXPECT_EQ(TimeUtils::DayCode(day), 109);
    EXPECT_EQ(TimeUtils::ToMillis(TimeUtils::FromMillis(-1234567890123)), -1234567890123);
    // Minus 1.5 milliseconds are cut towards zero, to -1 and not to -2.
    EXPECT_EQ(TimeUtils::ToMillis(DateTime(-1500us)), -1);

    Clock& clock = Clock::Get();
    // The clock stands at 23:00:00.001, and the local offset of 90 minutes carries the text over
    // midnight to 00:30 on the 10th. In the timestamp the time moves by the full 90 minutes, but
    // the offset is written as whole hours, "+01".
    clock.Hold(day + 23h + 1ms, 90min);
    EXPECT_EQ(TimeUtils::NowText(), "2000-01-10 00:30:00");
    EXPECT_EQ(TimeUtils::FormatTimestamp(day), "2000-01-09 01:30:00.000+01");

    // A player who changes the date doesn't change what has passed.
    const std::int64_t before = TimeUtils::NowMillis();
    TimeUtils::StartMonotonic();
    // The date jumps by 500 hours, yet only the 2 seconds of Advance may count while the monotonic
    // time runs. After the stop, the changed date counts again.
    clock.SetNow(day + 500h);
    clock.Advance(2);
    EXPECT_NEAR(static_cast<double>(TimeUtils::NowMillis() - before), 2000, 1);
    TimeUtils::StopMonotonic();
    EXPECT_EQ(TimeUtils::NowMillis(), TimeUtils::ToMillis(day + 500h + 2s));
    // The clock is shared, so a later test would otherwise find it still held.
    clock.Release();
}

}  // namespace
}  // namespace hearth
