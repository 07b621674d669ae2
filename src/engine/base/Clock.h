#pragma once

#include <atomic>
#include <chrono>
#include <cstdint>

namespace hearth {

// Calendar time in steps of 100 nanoseconds, UTC.
using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
using DateTime = std::chrono::sys_time<Ticks>;

// The one source of time. Everything that waits, regenerates or expires asks here and nowhere else, so that a test or a
// headless run steps an hour in milliseconds.
//
// In the window the times follow the machine; a frame's step is at most 0.1 s, while real and calendar time run on,
// also while the machine sleeps. Held by a test or a headless run, all times stand still but for Advance.
class Clock {
public:
    static Clock& Get();

    // Game time: seconds of play, stretched by the time scale. It moves once a frame.
    double Time() const { return time_; }
    double Step() const { return step_; }
    void SetTimeScale(double scale) { scale_ = scale; }

    double UnscaledTime() const { return unscaledTime_; }
    double UnscaledStep() const { return unscaledStep_; }

    int Frame() const { return frame_; }

    // Seconds since the start, and the calendar. These may be asked from any thread.
    double RealTime() const;
    DateTime Now() const;
    std::chrono::minutes ZoneOffset() const;

    // The frame loop begins each frame here. With a held clock the frame lasts `heldStep` seconds.
    void BeginFrame(double heldStep = 0);

    // From now on only Advance and BeginFrame move the time.
    void Hold(DateTime now, std::chrono::minutes zone = std::chrono::minutes(0));
    void Release();
    bool IsHeld() const { return isHeld_; }
    // Moves real and calendar time on, as a sleeping machine would see it, without a frame.
    void Advance(double seconds);
    // Sets the calendar, as a player can who changes the machine's date.
    void SetNow(DateTime now);

private:
    Clock();
    double MachineSeconds() const;

    double time_ = 0, step_ = 0, scale_ = 1;
    double unscaledTime_ = 0, unscaledStep_ = 0;
    double lastFrameAt_ = 0;
    int frame_ = 0;

    std::atomic<bool> isHeld_ = false;
    double startedAt_ = 0;
    std::atomic<std::int64_t> heldReal_ = 0;      // ticks since the start
    std::atomic<std::int64_t> heldCalendar_ = 0;  // ticks since 1970
    std::atomic<int> heldZone_ = 0;
};

}  // namespace hearth
