/*
 * Actions are put off until frames, seconds, a condition or a download have passed, and the tests
 * count the calls. Nothing happens between frames, so each count is read right after the frame
 * that should change it. Waiting can also be called off, by the end of the owner or for everything
 * at once, and a coroutine task can be paused or stopped.
 */
#include "core/Wait.h"

#include <gtest/gtest.h>

#include "../engine/frame/TestEngine.h"
#include "engine/system/Http.h"

namespace hearth {
namespace {

struct Screen : Component {};

struct WaitTest : testing::Test {
    TestEngine test;
    int calls = 0;
    Action call = [this] { ++calls; };
};

TEST_F(WaitTest, CallsAfterFramesSecondsAndConditions) {
    // Zero frames means at once, without waiting for the engine.
    Wait::ForFrames(0, call);
    EXPECT_EQ(calls, 1);
    Wait::ForFrames(2, call);
    Wait::ForSeconds(1, call);
    test.engine.RunFrame(0.4);
    EXPECT_EQ(calls, 1);
    test.engine.RunFrame(0.4);
    EXPECT_EQ(calls, 2);
    // The frames add up to 1.2 seconds here, which ends the wait of one second; after two frames
    // it was 0.8.
    test.engine.RunFrame(0.4);
    EXPECT_EQ(calls, 3);

    bool isBusy = false;
    Wait::While([&] { return isBusy; }, call);
    EXPECT_EQ(calls, 4);
    isBusy = true;
    Wait::While([&] { return isBusy; }, call);
    test.engine.RunFrame(100);
    EXPECT_EQ(calls, 4);
    isBusy = false;
    // A frame without any length is enough, because the condition is asked anew and no time is
    // counted.
    test.engine.RunFrame(0);
    EXPECT_EQ(calls, 5);
}

TEST_F(WaitTest, CallsWhenADownloadHasEnded) {
    HttpRequest unsafe({.url = "http://example.com/"});  // refused without asking anybody
    unsafe.Start();
    // Even a request that is refused straight away calls back from a later frame, not from inside
    // this call.
    Wait::WhenDownload(&unsafe, call);
    EXPECT_EQ(calls, 0);
    test.engine.RunFor(1);
    EXPECT_EQ(calls, 1);
}

TEST_F(WaitTest, ForgetsActionsOfClosedScreensAndAllThatWaitsWhenAsked) {
    SceneObject& object = Scene::Get().Make("screen");
    Screen& screen = object.Add<Screen>();
    // The action belongs to the screen and must be forgotten with it, while the next one has no
    // owner and is dropped by StopWaiting.
    Wait::ForSeconds(1, Action(&screen, [this] { ++calls; }));
    object.Destroy();
    Wait::ForNextFrame(call);
    Wait::StopWaiting();
    test.engine.RunFrame(2);
    EXPECT_EQ(calls, 0);
}

TEST_F(WaitTest, ATaskGoesOnWhereItWasPausedAndBeginsAnewAfterAStop) {
    std::string told;
    // The task gets a function that makes the routine, not the routine itself, so it can begin
    // anew at 0 after a stop.
    CoroutineTask task([&told] {
        return Routine::From([&told]() -> Routine {
            for (int i = 0;; ++i) {
                told += std::to_string(i);
                co_await NextFrame();
            }
        });
    });
    task.Run();
    test.engine.RunFrame(0.1);
    task.Pause();
    test.engine.RunFrame(0.1);
    // Run goes on immediately: "2" is told before another frame, and the paused frame told
    // nothing.
    task.Run();
    EXPECT_EQ(told, "012");
    task.Stop();
    test.engine.RunFrame(0.1);
    task.Run();
    EXPECT_EQ(told, "0120");
}

}  // namespace
}  // namespace hearth
