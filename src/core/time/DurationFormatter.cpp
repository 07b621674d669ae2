/*
 * Turns a count of seconds into text, either as a clock with colons or as numbers with localized
 * unit labels. Each formatter but the last, which only reshapes finished text, raises a negative
 * count to 0 before or while splitting it through Parts, or hands it to one that does. The
 * labelled forms build their text through Append, which separates the units by itself. The two
 * functions at the end read the game's clock instead of formatting.
 */
#include "core/time/DurationFormatter.h"

#include <algorithm>

#include "core/LocalizedText.h"
#include "core/time/TimeUtils.h"
#include "engine/base/Text.h"

namespace hearth::DurationFormatter {

namespace {

constexpr std::int64_t Minute = 60, Hour = 3600, Day = 86400;

struct Parts {
    std::int64_t days, hours, minutes, seconds;

    // Each unit is what the larger ones leave over: 90061 gives 1 day, 1 hour, 1 minute and 1
    // second.
    explicit Parts(std::int64_t all)
        : days(all / Day), hours(all % Day / Hour), minutes(all % Hour / Minute), seconds(all % Minute) {}
};

// The space goes in only before a unit that follows another, so callers may skip units freely and
// never get a leading or trailing blank.
void Append(std::string& text, std::int64_t value, const char* label, bool zeroPad = true) {
    if (!text.empty()) text += ' ';
    text += Format(zeroPad ? "{0:D2} {1}" : "{0} {1}", value, LocalizedText::Localize(label));
}

}  // namespace

std::string FormatClock(std::int64_t seconds) {
    seconds = std::max<std::int64_t>(seconds, 0);
    const Parts parts(seconds);
    // Takes the hours from the whole count, since parts.hours starts again at each day: 90000
    // gives "25:00:00", not "1:00:00".
    if (seconds >= Hour) return Format("{0}:{1:D2}:{2:D2}", seconds / Hour, parts.minutes, parts.seconds);
    if (seconds >= Minute) return Format("{0:D2}:{1:D2}", parts.minutes, parts.seconds);
    return Format("{0:D2}", parts.seconds);
}

std::string FormatDaysClock(std::int64_t seconds, bool forceDays) {
    const Parts parts(std::max<std::int64_t>(seconds, 0));
    const std::string clock = Format("{0:D2}:{1:D2}:{2:D2}", parts.hours, parts.minutes, parts.seconds);
    return parts.days > 0 || forceDays ? Format("{0:D2} {1}", parts.days, clock) : clock;
}

std::string FormatUnits(std::int64_t seconds, const Units& units) {
    const Parts parts(std::max<std::int64_t>(seconds, 0));
    // Once a larger unit is there, zeros below it stay visible: a full day reads "1 d 00 h 00 m".
    const bool hasHours = parts.days > 0 || parts.hours > 0;
    const struct {
        bool isShown;
        std::int64_t value;
        const char* label;
    } lower[] = {
        {units.showHours && (hasHours || units.forceHours), parts.hours, "HoursShort"},
        {units.showMinutes && (hasHours || parts.minutes > 0 || units.forceMinutes), parts.minutes, "MinutesShortest"},
        {units.showSeconds, parts.seconds, "SecondsShort"},
    };
    std::string text;
    if (units.showDays && (parts.days > 0 || units.forceDays)) Append(text, parts.days, "DaysShort", false);
    for (const auto& unit : lower) {
        // The days were written before the loop, so they count as the first unit here too.
        if (units.firstOnly && !text.empty()) break;
        if (units.nonZeroOnly ? unit.value > 0 : unit.isShown) Append(text, unit.value, unit.label, units.zeroPad);
    }
    return text;
}

std::string FormatCountdown(std::int64_t seconds) {
    // 3599 gives "59 m 59 s", 3600 gives "01 h 00 m". At 0 the seconds still show, so the text
    // isn't empty.
    return FormatUnits(seconds, {.showSeconds = seconds < Hour});
}

std::string FormatShort(std::int64_t seconds, bool hideSecondsWithMinutes) {
    const Parts parts(std::max<std::int64_t>(seconds, 0));
    std::string text;
    if (parts.days > 0) {
        Append(text, parts.days, "DaysShort", false);
        Append(text, parts.hours, "HoursShort");
        return text;
    }
    if (parts.hours > 0) Append(text, parts.hours, "HoursShort");
    if (parts.hours > 0 || parts.minutes > 0) Append(text, parts.minutes, "MinutesShort");
    // Seconds may follow minutes but not hours. With hideSecondsWithMinutes they appear only when
    // nothing was written before them, so 125 gives "02 m" and 5 still gives "05 s".
    const bool hasRoom = hideSecondsWithMinutes ? text.empty() : parts.hours == 0;
    if (hasRoom) Append(text, parts.seconds, "SecondsShort");
    return text;
}

std::string OnTwoLines(std::string units) {
    // The first space parts a number from its label, the second ends the first unit. A text with a
    // single unit has no second space and stays as it is.
    const std::size_t end = units.find(' ', units.find(' ') + 1);
    if (end != units.npos) units[end] = '\n';
    return units;
}

std::int32_t NowSeconds() {
    return static_cast<std::int32_t>(NowMilliseconds() / 1000);
}
std::int64_t NowMilliseconds() {
    // Asks the clock directly, so TimeUtils::StartMonotonic has no effect on it.
    return TimeUtils::ToMillis(Clock::Get().Now());
}

}  // namespace hearth::DurationFormatter
