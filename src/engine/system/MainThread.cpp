/*
 * Collects jobs from all threads under a lock and runs them, in the order they came, on the thread
 * that calls RunJobs.
 */
#include "engine/system/MainThread.h"

#include <mutex>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Guard.h"

namespace hearth {

namespace {

struct Jobs {
    std::mutex mutex;
    std::vector<std::function<void()>> waiting;

    // Empties the list in one step, so jobs run without the lock and may call Run themselves; what
    // they add waits for the next round.
    std::vector<std::function<void()>> Take() {
        std::lock_guard lock(mutex);
        return std::exchange(waiting, {});
    }
};

Jobs& AllJobs() {
    static Jobs& jobs = *new Jobs;  // threads may still bring some while the program ends
    return jobs;
}

}  // namespace

void MainThread::Run(std::function<void()> job) {
    Jobs& jobs = AllJobs();
    std::lock_guard lock(jobs.mutex);
    jobs.waiting.push_back(std::move(job));
}

void MainThread::RunJobs() {
    for (const std::function<void()>& job : AllJobs().Take())
        Guard(job, [] { return std::string("a job from another thread"); });
}

void MainThread::DropJobs() {
    AllJobs().Take();
}

}  // namespace hearth
