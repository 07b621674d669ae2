/*
 * Counts frames in the engine's input phase and compares the count from a second thread, which
 * turns a count that stands still into a report. The counter is atomic, and the report is shared
 * under the mutex.
 */
#include "engine/system/outside/FrameWatchdog.h"

#include <chrono>

#include "engine/base/Text.h"
#include "engine/frame/Engine.h"
#include "engine/system/Application.h"

namespace hearth {

void FrameWatchdog::Start() {
    if (thread_.joinable()) return;
    // The hooks are added once and go on counting after Stop, so a restart has to keep this same
    // counter.
    if (!frames_) {
        frames_ = std::make_shared<std::atomic<int>>(0);
        Engine::Get().At(Phase::Input, [frames = frames_] { *frames = (*frames + 1) & 0xffffff; });
        Application::Get().Paused.Add([frames = frames_] { *frames = Resting; });
    }
    thread_ = std::jthread([this](std::stop_token stop) { Watch(stop); });
}

void FrameWatchdog::Stop() {
    // Assigning an empty thread asks the old one to stop and joins it. Never call this with mutex_
    // held: the watching thread needs it to leave its wait.
    thread_ = {};
}

void FrameWatchdog::Watch(std::stop_token stop) {
    constexpr int Looks = 5;
    const std::chrono::duration<double> pause(secondsOfAHang_ / Looks);
    int last = Resting, inVain = 0;
    std::unique_lock lock(mutex_);
    while (!ending_.wait_for(lock, stop, pause, [&] { return stop.stop_requested(); })) {
        const int now = *frames_;
        // With 5 seconds the looks are 1 second apart, and the fifth in a row without a new frame
        // makes the report, 5 to 6 seconds after the last one. TestHang sleeps 7.5 seconds to be
        // past that. After a rest the next frame makes -1 into 0, and counting goes on.
        inVain = now == last && now != Resting ? inVain + 1 : 0;
        last = now;
        if (inVain >= Looks) report_ = "no frame for " + ToText(inVain * pause.count()) + " seconds";
    }
}

std::string FrameWatchdog::Report() {
    std::lock_guard lock(mutex_);
    return report_;
}

void FrameWatchdog::MarkSent() {
    std::lock_guard lock(mutex_);
    report_.clear();
}

void FrameWatchdog::TestHang() {
    std::this_thread::sleep_for(std::chrono::duration<double>(secondsOfAHang_ * 1.5));
}

}  // namespace hearth
