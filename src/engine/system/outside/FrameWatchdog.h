#pragma once

#include <atomic>
#include <condition_variable>
#include <memory>
#include <mutex>
#include <thread>

#include "engine/system/outside/HangWatchdog.h"

namespace hearth {

// Looks from a thread of its own whether frames still begin. A window that was put away may rest.
class FrameWatchdog : public HangWatchdog {
public:
    explicit FrameWatchdog(double secondsOfAHang = 5) : secondsOfAHang_(secondsOfAHang) {}
    ~FrameWatchdog() override { Stop(); }

    void Start() override;
    void Stop() override;
    std::string Report() override;
    void MarkSent() override;
    void TestHang() override;

private:
    static constexpr int Resting = -1;

    void Watch(std::stop_token stop);

    const double secondsOfAHang_;
    std::shared_ptr<std::atomic<int>> frames_;  // the engine's hooks may outlive this object
    std::mutex mutex_;
    std::condition_variable_any ending_;
    std::string report_;
    std::jthread thread_;
};

}  // namespace hearth
