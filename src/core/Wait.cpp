/*
 * Turns each delayed call into a small routine that waits first and calls the action afterwards.
 * Those of Wait run on its one instance, so StopWaiting ends them together; CoroutineManager
 * starts its routines on another instance, out of that reach. CoroutineTask builds on
 * CoroutineManager and keeps a handle and a state, which decides what Run does.
 */
#include "core/Wait.h"

#include "engine/system/Http.h"

namespace hearth {

namespace {

Routine CallAfterFrames(int frames, Action action) {
    for (int i = 0; i < frames; ++i) co_await NextFrame();
    action.CallIfAlive();
}

Routine CallAfter(RoutineWait wait, Action action) {
    co_await std::move(wait);
    action.CallIfAlive();
}

Routine CallWhenFalse(std::function<bool()> condition, Action action) {
    co_await Until([condition = std::move(condition)] { return !condition(); });
    action();
}

Routine CallAtEnd(Routine routine, Action onFinish) {
    co_await std::move(routine);
    onFinish();
}

}  // namespace

void Wait::ForFrames(int frames, Action action) {
    Instance().StartRoutine(CallAfterFrames(frames, std::move(action)));
}
void Wait::ForEndOfFrame(Action action) {
    Instance().StartRoutine(CallAfter(EndOfFrame(), std::move(action)));
}
void Wait::ForSeconds(double delay, Action action) {
    Instance().StartRoutine(CallAfter(Seconds(delay), std::move(action)));
}
void Wait::WhenDownload(Ref<HttpRequest> download, Action action) {
    // A destroyed request makes the Ref false, so this test has to come before IsDone.
    const auto hasEnded = [download] { return !download || download->IsDone(); };
    Instance().StartRoutine(CallAfter(Until(hasEnded), std::move(action)));
}
void Wait::While(std::function<bool()> condition, Action action) {
    Instance().StartRoutine(CallWhenFalse(std::move(condition), std::move(action)));
}
void Wait::StopWaiting() {
    Instance().StopRoutines();
}

RoutineHandle CoroutineManager::Start(Routine routine) {
    return Instance().StartRoutine(std::move(routine));
}
RoutineHandle CoroutineManager::Start(Routine routine, Action onFinish) {
    // The handle belongs to the wrapping routine, not to the one passed in.
    return Start(CallAtEnd(std::move(routine), std::move(onFinish)));
}

void CoroutineTask::Run() {
    if (state_ == State::Started) return;
    if (state_ == State::Paused)
        current_.Resume();
    else
        current_ = CoroutineManager::Start(factory_());
    state_ = State::Started;
}

void CoroutineTask::Pause() {
    // Otherwise a stopped task would become Paused, and the next Run would resume the stopped
    // routine instead of asking the factory for a new one.
    if (state_ != State::Started) return;
    current_.Pause();
    state_ = State::Paused;
}

void CoroutineTask::Stop() {
    current_.Stop();
    state_ = State::Stopped;
}

}  // namespace hearth
