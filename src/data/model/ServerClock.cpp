#include "data/model/ServerClock.h"

#include <cmath>

#include "engine/base/Clock.h"
#include "engine/system/Preferences.h"

namespace hearth {

namespace {

constexpr std::int64_t Year = 365 * 24 * 3600;
constexpr const char* ServerTimeKey = "SERVER_TIME_PREF";
constexpr const char* ReceivedAtKey = "REALTIME_RECEIVE_TIME_PREF";

}  // namespace

std::int64_t ServerClock::Now() {
    // From an earlier run only the server's time counts: nobody knows how long the game was not running.
    if (serverSeconds_ == 0) serverSeconds_ = Preferences::Get().Int(ServerTimeKey);
    // Halves go to the even second.
    return serverSeconds_ + std::llrint(Clock::Get().RealTime() - receivedAt_);
}

void ServerClock::SetServerTime(std::int64_t seconds) {
    if (seconds < Year) return;
    serverSeconds_ = seconds;
    receivedAt_ = Clock::Get().RealTime();
    isSynced_ = true;
    Preferences::Get().SetInt(ServerTimeKey, static_cast<std::int32_t>(seconds));
    Preferences::Get().SetFloat(ReceivedAtKey, static_cast<float>(receivedAt_));
}

}  // namespace hearth
