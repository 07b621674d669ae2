/*
 * Draws SVG pictures on a thread of its own and hands them out at the end of frames. Add fills
 * waiting_, Run draws and moves jobs to finished_, and HandOver empties that. The mutex guards
 * both queues but is open while a picture is drawn or taken.
 */
#include "engine/draw/DrawingThread.h"

#include <chrono>
#include <optional>

#include "engine/base/Guard.h"
#include "engine/frame/Engine.h"

namespace hearth {

namespace {

constexpr std::chrono::milliseconds ShareOfFrame{2};

}  // namespace

DrawingThread::DrawingThread() : thread_([this](std::stop_token stop) { Run(stop); }) {
    Engine::Get().At(Phase::EndOfFrame, [this] { HandOver(); });
}

void DrawingThread::Add(Job job) {
    std::lock_guard lock(mutex_);
    waiting_.push_back(std::move(job));
    hasWork_.notify_one();
}

void DrawingThread::Run(std::stop_token stop) {
    std::unique_lock lock(mutex_);
    // After a stop, wait still returns true while jobs are left, so the thread ends only once
    // waiting_ is empty.
    while (hasWork_.wait(lock, stop, [this] { return !waiting_.empty(); })) {
        Job job = std::move(waiting_.front());
        waiting_.pop_front();
        lock.unlock();
        SvgPicture picture(job.layers, job.pixels);
        lock.lock();
        finished_.emplace_back(std::move(job), std::move(picture)).first.holdsClock = nullptr;
    }
}

void DrawingThread::HandOver() {
    // The first one also waits until the card has drawn the last frame; the others then go fast.
    std::optional<std::chrono::steady_clock::time_point> end;
    while (!end || std::chrono::steady_clock::now() < *end) {
        std::unique_lock lock(mutex_);
        if (finished_.empty()) return;
        const auto [job, picture] = std::move(finished_.front());
        finished_.pop_front();
        // Open before the call, since `take` may itself call Add, which locks the same mutex.
        lock.unlock();
        Guard([&] { job.take(picture); }, [] { return std::string("a picture that was drawn ahead"); });
        if (!end) end = std::chrono::steady_clock::now() + ShareOfFrame;
    }
}

}  // namespace hearth
