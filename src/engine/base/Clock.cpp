/*
 * Serves time in two modes: from the machine's clocks, or from tick counts that Hold sets and
 * Advance moves. BeginFrame turns the real time that has passed into the frame's step, so the game
 * times change only there; for real and calendar time `isHeld_` decides which source is read.
 */
#include "engine/base/Clock.h"

#include <ctime>

#include <algorithm>
#include <cmath>

namespace hearth {

namespace {

constexpr double LongestFrame = 0.1;

Ticks TicksOf(double seconds) {
    return Ticks(std::llround(seconds * Ticks::period::den));
}
double SecondsOf(std::int64_t ticks) {
    return static_cast<double>(ticks) / Ticks::period::den;
}

}  // namespace

Clock& Clock::Get() {
    static Clock clock;
    return clock;
}

Clock::Clock() {
    startedAt_ = MachineSeconds();
    lastFrameAt_ = RealTime();
}

// The boot clock goes on while the machine sleeps; the ordinary steady clock does not.
double Clock::MachineSeconds() const {
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}

double Clock::RealTime() const {
    return isHeld_ ? SecondsOf(heldReal_) : MachineSeconds() - startedAt_;
}

DateTime Clock::Now() const {
    if (isHeld_) return DateTime(Ticks(heldCalendar_));
    return std::chrono::time_point_cast<Ticks>(std::chrono::system_clock::now());
}

std::chrono::minutes Clock::ZoneOffset() const {
    if (isHeld_) return std::chrono::minutes(heldZone_);
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    return std::chrono::minutes(local.tm_gmtoff / 60);
}

// A held clock advances before RealTime is read, so `lastFrameAt_` includes the step. In the
// window a pause of 3 s gives a step of 0.1, and at scale 0.5 game time moves 0.05.
void Clock::BeginFrame(double heldStep) {
    if (isHeld_) Advance(heldStep);
    const double now = RealTime();
    unscaledStep_ = isHeld_ ? heldStep : std::clamp(now - lastFrameAt_, 0.0, LongestFrame);
    lastFrameAt_ = now;
    unscaledTime_ += unscaledStep_;
    step_ = unscaledStep_ * scale_;
    time_ += step_;
    ++frame_;
}

void Clock::Hold(DateTime now, std::chrono::minutes zone) {
    // Read before `isHeld_` is set, since RealTime would then return the held count itself.
    heldReal_ = TicksOf(RealTime()).count();
    heldCalendar_ = now.time_since_epoch().count();
    heldZone_ = static_cast<int>(zone.count());
    isHeld_ = true;
}

void Clock::Release() {
    const double real = RealTime();
    isHeld_ = false;
    // Shifts the start so that RealTime goes on from the held value: at 3600 held and 50000 on the
    // machine, the start becomes 46400.
    startedAt_ = MachineSeconds() - real;
    lastFrameAt_ = real;
}

void Clock::Advance(double seconds) {
    heldReal_ += TicksOf(seconds).count();
    heldCalendar_ += TicksOf(seconds).count();
}

void Clock::SetNow(DateTime now) {
    heldCalendar_ = now.time_since_epoch().count();
}

}  // namespace hearth
