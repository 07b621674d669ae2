#pragma once

#include <cstdint>
#include <string>

namespace hearth {

// Countdowns as the player reads them. Below, d, h, m and s stand for the short labels of the units in the player's
// language. Less than nothing reads as nothing.
namespace DurationFormatter {

// "1:02:05", "02:05", "05". Hours go on beyond a day.
std::string FormatClock(std::int64_t seconds);

// "01 01:01:01", without the days when there are none, unless they are forced.
std::string FormatDaysClock(std::int64_t seconds, bool forceDays = false);

// Which units FormatUnits writes. Days, hours and minutes are left out while they and all above them are 0, unless they
// are forced.
struct Units {
    bool showDays = true, showHours = true, showMinutes = true, showSeconds = false;
    bool forceDays = false, forceHours = false, forceMinutes = false;
    bool firstOnly = false;    // only the largest unit
    bool zeroPad = true;       // "01 h"; never the days
    bool nonZeroOnly = false;  // every unit below the days that isn't 0, whatever is to be shown or forced
};

// "1 d 01 h 01 m"
std::string FormatUnits(std::int64_t seconds, const Units& units);
// The same with the seconds in the last hour: how most countdowns read.
std::string FormatCountdown(std::int64_t seconds);

// At most two units: "1 d 01 h", "01 h 02 m", "02 m 05 s" (or only "02 m"), "05 s".
std::string FormatShort(std::int64_t seconds, bool hideSecondsWithMinutes = false);

// One with units, for a narrow place: the first unit stands above the others.
std::string OnTwoLines(std::string units);

// Since 1970, by the machine's calendar.
std::int32_t NowSeconds();
std::int64_t NowMilliseconds();

}  // namespace DurationFormatter

}  // namespace hearth
