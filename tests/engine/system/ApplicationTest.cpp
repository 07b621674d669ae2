/*
 * Runs short-lived engines to check what happens at their end and how work from other threads
 * reaches the main thread. Jobs given to MainThread::Run wait until a frame runs them, so the
 * tests compare values before and after frames. PendingWork makes the held clock wait for a
 * thread, or lets it go on for as long as that thread sleeps in game time.
 */
#include "engine/system/Application.h"

#include <gtest/gtest.h>

#include <thread>

#include "TestFolder.h"
#include "engine/base/Error.h"
#include "engine/base/PendingWork.h"
#include "engine/system/MainThread.h"
#include "engine/system/Preferences.h"
#include "tests/engine/frame/TestEngine.h"

namespace hearth {
namespace {

TEST(Application, QuittingReachesEverybodyBeforePreferencesAreSaved) {
    const TestFolder folder;
    {
        const TestEngine run;
        Application& application = Application::Get();
        application.Quitting.Add([] { throw Error("the first listener fails"); });
        application.Quitting.Add([] { Preferences::Get().SetText("last words", "kept"); });
        application.End();
    }
    const TestEngine run;
    EXPECT_EQ(Preferences::Get().Text("last words"), "kept");
}

TEST(MainThread, RunsTheJobsOfOtherThreadsInTheNextFrameAndDropsThoseOfAnEndedRun) {
    int sum = 0;
    {
        TestEngine run;
        std::vector<std::jthread> threads;
        for (int i = 0; i < 4; ++i)
            threads.emplace_back([&] {
                for (int job = 0; job < 100; ++job) MainThread::Run([&] { ++sum; });
            });
        // Joins the four threads, so all 400 jobs are waiting before the frame runs.
        threads.clear();
        MainThread::Run([] { throw Error("ends only itself"); });
        // A job handed over from within a job waits one frame more, hence 400 and then 1400.
        MainThread::Run([&] { MainThread::Run([&] { sum += 1000; }); });
        EXPECT_EQ(sum, 0);
        run.engine.RunFrame(0.1);
        EXPECT_EQ(sum, 400);
        run.engine.RunFrame(0.1);
        EXPECT_EQ(sum, 1400);
        MainThread::Run([&] { sum = -1; });
    }
    TestEngine next;
    next.engine.RunFrame(0.1);
    EXPECT_EQ(sum, 1400);
}

// A held clock steps as fast as it can. Work on another thread must still arrive in the next frame, and a server that
// is slow in game time must be slow for exactly that time.
TEST(PendingWork, TheHeldClockWaitsForItAndGoesOnWhileItSleeps) {
    TestEngine run;
    Clock& clock = Clock::Get();
    const double start = clock.RealTime();
    double answeredAt = -1;

    const auto exchange = [&](double slowness) {
        // Created before the thread starts, so the work is already pending when the first frame
        // comes.
        auto work = std::make_unique<PendingWork>(PendingWork::Pace::ClockWaits);
        // The thread owns work until its function is gone, which is after the answer was handed to
        // the main thread. Slowness is copied because the parameter ends with this call.
        return std::jthread([&, slowness, work = std::move(work)] {
            std::this_thread::sleep_for(std::chrono::milliseconds(15));
            if (slowness > 0) PendingWork::Sleep(slowness);
            std::this_thread::sleep_for(std::chrono::milliseconds(15));
            MainThread::Run([&] { answeredAt = clock.RealTime() - start; });
        });
    };
    {
        const std::jthread quick = exchange(0);
        run.engine.RunFor(1, 0.1);
        EXPECT_NEAR(answeredAt, 0.1, 1e-6);
    }
    {
        const std::jthread slow = exchange(5);
        run.engine.RunFor(10, 0.1);
        // The first block took 1 s, the sleep takes 5 s and delivery a frame of 0.1 s; one more
        // frame is tolerated.
        EXPECT_NEAR(answeredAt, 1 + 5 + 0.1, 0.1 + 1e-6);
    }
}

}  // namespace
}  // namespace hearth
