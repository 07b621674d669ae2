#pragma once

#include <functional>

namespace hearth {

// The game lives on one thread. Others hand it their results as jobs.
class MainThread {
public:
    // From any thread. The job runs at the beginning of the next frame, after those that came before it; its failure
    // ends that job only. Jobs that still wait when the engine ends never run.
    static void Run(std::function<void()> job);

private:
    friend class Engine;
    static void RunJobs();
    static void DropJobs();
};

}  // namespace hearth
