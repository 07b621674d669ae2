#pragma once

#include <concepts>
#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Ref.h"

namespace hearth {

class Component;
class RoutineTask;

// Refers to a routine that was started. It may be kept for ever: when the routine has ended, its calls do nothing.
class RoutineHandle {
public:
    bool IsRunning() const;
    // Ends it for good: no further statement of it runs, and whoever waits for it is stopped too. May be called from
    // anywhere, also from inside the routine; then the step that is running is finished first.
    void Stop() const;
    // It keeps its place. Resuming runs the next step inside the call; the rest of the interrupted wait is dropped.
    void Pause() const;
    void Resume() const;

    bool operator==(const RoutineHandle&) const = default;

private:
    friend class Routines;
    friend class RoutineTask;
    std::uint64_t id_ = 0;
};

// What a routine can wait for, besides another routine:  co_await Seconds(0.5);
struct RoutineWait {
    enum class Kind { Frame, Seconds, EndOfFrame, Condition, Routine };
    Kind kind = Kind::Frame;
    double seconds = 0;
    std::function<bool()> condition = nullptr;
    RoutineHandle routine = {};
};
inline RoutineWait NextFrame() {
    return {};
}
// Of the routine's clock, which is game time unless it was started otherwise. Zero still costs a frame.
inline RoutineWait Seconds(double seconds) {
    return {RoutineWait::Kind::Seconds, seconds};
}
inline RoutineWait EndOfFrame() {
    return {RoutineWait::Kind::EndOfFrame};
}
// Asked at once, then once a frame.
inline RoutineWait Until(std::function<bool()> condition) {
    return {RoutineWait::Kind::Condition, 0, std::move(condition)};
}
// Until a routine that was started elsewhere has ended. When that one is stopped, so is this one.
inline RoutineWait Ended(RoutineHandle routine) {
    return {RoutineWait::Kind::Routine, 0, nullptr, routine};
}

// A piece of game code that takes time. It is written as one function that waits where it has to:
//
//     Routine Door::Open() {
//         light->SetActive(true);
//         co_await Seconds(0.5);
//         co_await Creak();          // another routine; an error in it arrives here
//         SetOpen(true);
//     }
//
// It does nothing until a component starts it. Its parameters must be values: it outlives the caller. Stopping it frees
// its variables and runs no statement any more, so effects on the game never belong into destructors.
class [[nodiscard]] Routine {
public:
    class promise_type;
    using Frame = std::coroutine_handle<promise_type>;

    Routine() = default;
    Routine(Routine&& other) noexcept : frame_(std::exchange(other.frame_, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(frame_, other.frame_);
        return *this;
    }
    ~Routine() {
        if (frame_) frame_.destroy();
    }

    // A lambda that is a routine, kept alive as long as it runs.
    template <class Function>
        requires std::same_as<std::invoke_result_t<Function&>, Routine>
    static Routine From(Function function);

private:
    friend class RoutineTask;
    friend class Routines;
    explicit Routine(Frame frame) : frame_(frame) {}

    Frame frame_;
};

class Routine::promise_type {
public:
    // The first argument of a member function is its object: a routine also ends when that one is destroyed.
    template <class... Arguments>
    explicit promise_type(Arguments&... arguments) {
        if constexpr (sizeof...(arguments) > 0) TakeOwner(arguments...);
    }

    Routine get_return_object() { return Routine(Frame::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { failure_ = std::current_exception(); }

    struct WaitAwaiter {
        promise_type& promise;
        RoutineWait wait;
        bool await_ready() const { return wait.kind == RoutineWait::Kind::Condition && wait.condition(); }
        void await_suspend(Frame) { promise.Wait(std::move(wait)); }
        void await_resume() { promise.ThrowWhatWasWaitedFor(); }
    };
    WaitAwaiter await_transform(RoutineWait wait) { return {*this, std::move(wait)}; }

    struct ChildAwaiter {
        Routine child;
        bool await_ready() const { return !child.frame_; }
        void await_suspend(Frame parent) { parent.promise().Enter(child.frame_); }
        void await_resume() {
            if (child.frame_ && child.frame_.promise().failure_)
                std::rethrow_exception(child.frame_.promise().failure_);
        }
    };
    ChildAwaiter await_transform(Routine child) { return {std::move(child)}; }

private:
    friend class RoutineTask;

    template <class First, class... Rest>
    void TakeOwner(First& first, Rest&...) {
        if constexpr (std::derived_from<First, Tracked>) owner_ = Handle(&first);
    }
    void Wait(RoutineWait wait);
    void Enter(Frame child);
    void ThrowWhatWasWaitedFor();

    RoutineTask* task_ = nullptr;
    Handle owner_;
    std::exception_ptr failure_;
};

template <class Function>
    requires std::same_as<std::invoke_result_t<Function&>, Routine>
Routine Routine::From(Function function) {
    co_await function();
}

struct RoutineOptions {
    // Called once, however the routine ends, in a guarded call of its own. What must follow an animation stands here
    // and never in the routine's last line: where something fails on the way, the player still has to get on.
    Action onEnd = nullptr;
    // Waits in seconds that do not stretch with the time scale.
    bool isUnscaled = false;
    // Goes on while the owner's object is switched off; it still ends with the owner's destruction.
    bool outlivesSwitchOff = false;
};

// All routines that were started, stepped once a frame in the order in which they came.
class Routines {
public:
    Routines();
    ~Routines();
    static Routines& Get();

    RoutineHandle Start(Component& owner, Routine routine, RoutineOptions options = {});
    // When the owner's object was only switched off, some go on.
    void StopAllOf(const Component& owner, bool isSwitchedOff = false);

private:
    friend class RoutineHandle;
    friend class RoutineTask;

    RoutineTask* Find(RoutineHandle handle) const;
    void StepAll(bool endOfFrame);
    void WakeThoseWaitingFor(RoutineTask& ended);

    std::vector<std::unique_ptr<RoutineTask>> tasks_;  // by rising id
    std::uint64_t nextId_ = 1;
    int stepping_ = 0;
};

// A routine that is stepped by hand and belongs to no object. Every wait in it, whatever for, ends with the next step.
class SteppedRoutine {
public:
    explicit SteppedRoutine(Routine routine);
    ~SteppedRoutine();
    // Runs to the next wait; false when the end was reached. An error in the routine arrives here.
    bool Step();

private:
    std::unique_ptr<RoutineTask> task_;
};

}  // namespace hearth
