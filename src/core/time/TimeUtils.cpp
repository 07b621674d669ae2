/*
 * Converts between dates and milliseconds, writes dates as text, and tells the current time in one
 * of two ways. NowMillis reads the calendar until StartMonotonic stores a base; from then on it
 * adds the clock's real time to that base, until StopMonotonic.
 */
#include "core/time/TimeUtils.h"

#include <atomic>

#include "engine/base/Text.h"

namespace hearth::TimeUtils {

namespace {

using std::chrono::milliseconds;

// What is added to the real time since the start; none while the calendar is followed.
constexpr std::int64_t NotStarted = INT64_MIN;
// The mark is the lowest number so that 0 or a negative base still counts as started.
std::atomic<std::int64_t> monotonicBase = NotStarted;

std::int64_t RealMillis() {
    return static_cast<std::int64_t>(Clock::Get().RealTime() * 1000);
}

}  // namespace

DateTime FromMillis(std::int64_t millis) {
    return DateTime(milliseconds(millis));
}
std::int64_t ToMillis(DateTime date) {
    return std::chrono::duration_cast<milliseconds>(date.time_since_epoch()).count();
}
bool IsEpoch(DateTime date) {
    return date == DateTime();
}

std::int64_t NowMillis() {
    // Read once, so that another thread's StopMonotonic can't slip the mark into the sum after the
    // test.
    const std::int64_t base = monotonicBase;
    return base == NotStarted ? ToMillis(Clock::Get().Now()) : base + RealMillis();
}
void StartMonotonic() {
    // With the calendar at 1000000 and the real time at 5000 the base is 995000; at real time 8000
    // NowMillis then gives 1003000.
    monotonicBase = ToMillis(Clock::Get().Now()) - RealMillis();
}
void StopMonotonic() {
    monotonicBase = NotStarted;
}

int DayCode(DateTime date) {
    // The day is cut from the date as given; no zone offset is added, unlike in the texts below.
    const std::chrono::year_month_day day(std::chrono::floor<std::chrono::days>(date));
    return int(day.year()) % 1000 * 10000 + static_cast<int>(unsigned(day.month()) * 100 + unsigned(day.day()));
}

std::string FormatTimestamp(DateTime date) {
    return Format("{0:yyyy-MM-dd HH:mm:ss.fffzz}", TextValue(date, Clock::Get().ZoneOffset()));
}
std::string NowText() {
    return Format("{0:yyyy-MM-dd HH:mm:ss}", TextValue(Clock::Get().Now(), Clock::Get().ZoneOffset()));
}

}  // namespace hearth::TimeUtils
