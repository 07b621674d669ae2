#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>

#include "engine/base/PendingWork.h"
#include "engine/draw/SvgPicture.h"

namespace hearth {

// Draws pictures beside the game, one after another, and hands over what is finished a little in each frame.
class DrawingThread {
public:
    struct Job {
        std::vector<std::filesystem::path> layers;
        Vector2 pixels;
        std::function<void(const SvgPicture&)> take;  // on the game's own thread
        std::unique_ptr<PendingWork> holdsClock = std::make_unique<PendingWork>(PendingWork::Pace::ClockWaits);
    };

    DrawingThread();
    void Add(Job job);

private:
    void Run(std::stop_token stop);
    void HandOver();

    std::mutex mutex_;
    std::condition_variable_any hasWork_;
    std::deque<Job> waiting_;
    std::deque<std::pair<Job, SvgPicture>> finished_;
    std::jthread thread_;  // last: it ends before the rest goes
};

}  // namespace hearth
