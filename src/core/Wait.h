#pragma once

#include <functional>

#include "core/SingletonBehaviour.h"

namespace hearth {

class HttpRequest;

// Calls something later. Any code may use it, also a service that is no component. An action whose owner is destroyed
// meanwhile is not called, except by While.
class Wait : public SingletonBehaviour<Wait> {
public:
    static void ForNextFrame(Action action) { ForFrames(1, std::move(action)); }
    // Inside the call when there is no frame to wait for.
    static void ForFrames(int frames, Action action);
    static void ForEndOfFrame(Action action);
    static void ForSeconds(double delay, Action action);  // of game time
    // When it has ended, well or not. Destroyed before, it has ended too.
    static void WhenDownload(Ref<HttpRequest> download, Action action);
    // Asks the condition at once and then every frame; the first time that it is false, the action is called. It waits
    // for ever if need be.
    static void While(std::function<bool()> condition, Action action);
    // Drops everything that waits here, whoever asked for it.
    static void StopWaiting();
};

// Runs routines that belong to no screen.
class CoroutineManager : public SingletonBehaviour<CoroutineManager> {
public:
    static RoutineHandle Start(Routine routine);
    // `onFinish` is called when the routine has come to its end, not when it was stopped.
    static RoutineHandle Start(Routine routine, Action onFinish);
    static void Stop(RoutineHandle routine) { routine.Stop(); }
};

// A routine that can be paused, continued and begun anew.
class CoroutineTask {
public:
    enum class State { Started, Paused, Stopped };

    explicit CoroutineTask(std::function<Routine()> factory) : factory_(std::move(factory)) {}

    State GetState() const { return state_; }
    void Run();  // continues a paused one; a stopped one starts from its beginning
    void Pause();
    void Stop();

private:
    std::function<Routine()> factory_;
    RoutineHandle current_;
    State state_ = State::Stopped;
};

}  // namespace hearth
