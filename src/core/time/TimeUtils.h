#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Clock.h"

namespace hearth {

// Times as milliseconds since 1970, and as texts. "Now" comes from the game's clock, so a test may hold it.
namespace TimeUtils {

DateTime FromMillis(std::int64_t milliseconds);
std::int64_t ToMillis(DateTime date);
bool IsEpoch(DateTime date);

// Follows the calendar, or from StartMonotonic on the time that really passes, whatever the player does to the date.
// Safe from any thread.
std::int64_t NowMillis();
void StartMonotonic();
void StopMonotonic();

// 2026-03-09 gives 260309; of the year only the last three digits count.
int DayCode(DateTime date);

// As the player's own clock shows it: "2024-03-05 14:03:07.125+03".
std::string FormatTimestamp(DateTime date);
// "2024-03-05 14:03:07", the form in which the server is told the player's time.
std::string NowText();

}  // namespace TimeUtils

}  // namespace hearth
