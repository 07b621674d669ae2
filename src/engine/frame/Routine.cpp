/*
 * Runs coroutines in steps spread over the frames. Routines keeps the tasks by rising number and
 * steps those that are due, once in the Routines phase and once at the end of the frame. A
 * RoutineTask holds a stack of nested coroutines and resumes the innermost until it waits or ends.
 * After each step or stop of a listed task, WakeThoseWaitingFor() must follow: it passes an end on
 * to waiting tasks and calls onEnd. Ended tasks stay in the list until no step is under way, so
 * references to them hold while code of the game runs.
 */
#include "engine/frame/Routine.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/frame/Engine.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

// One started routine with those that it waits for inside itself: the innermost is the last.
class RoutineTask {
public:
    enum class End { NotYet, Done, Failed, Stopped };

    RoutineTask(Routine routine, Ref<Component> owner, RoutineOptions options)
        : owner(owner), options(std::move(options)), routine_(std::move(routine)) {
        Enter(routine_.frame_);
    }

    void Enter(Routine::Frame frame) {
        // Through this the coroutine's own Wait() and Enter() reach the task that runs it.
        frame.promise().task_ = this;
        stack_.push_back(frame);
    }

    double Now() const { return options.isUnscaled ? Clock::Get().UnscaledTime() : Clock::Get().Time(); }

    void Wait(RoutineWait what) {
        wait = std::move(what);
        // IsDue() compares with this frame, so that a wait doesn't end in the pass that began it.
        waitsSinceFrame = Clock::Get().Frame();
        waitsUntil = Now() + wait.seconds;
    }

    bool IsDue(bool endOfFrame) const {
        if (end != End::NotYet || isPaused || isStepping_) return false;
        // Waits for the end of the frame belong to the late pass and all others to the early one.
        if ((wait.kind == RoutineWait::Kind::EndOfFrame) != endOfFrame) return false;
        // A wait begun in frame 10 is due in frame 11 at the earliest. One for the end of the
        // frame may still end in frame 10.
        if (!endOfFrame && Clock::Get().Frame() <= waitsSinceFrame) return false;
        switch (wait.kind) {
            // Sums of frame steps differ in their last digits; equal waits must end together all the same.
            case RoutineWait::Kind::Seconds:
                // Half a second begun at 2.0 is over from 2.5 on, less a millionth.
                return Now() >= waitsUntil - 1e-6;
            case RoutineWait::Kind::Routine:
                // WakeThoseWaitingFor() usually comes first; this catches a routine that had ended
                // before the wait for it began.
                return !wait.routine.IsRunning();
            default:
                // Also for conditions, which Step() itself asks.
                return true;
        }
    }

    // Every object whose code would run next must still be there.
    bool HasLostAnOwner() const {
        return std::any_of(stack_.begin(), stack_.end(), [](Routine::Frame frame) {
            const Handle& owner = frame.promise().owner_;
            // A coroutine without an owner can't lose one.
            return !owner.IsNone() && !owner.IsAlive();
        });
    }

    // Runs up to the next wait or the end.
    void Step() {
        // A routine may reach itself through its handle while it runs, and a running coroutine
        // must not be resumed.
        if (isStepping_) return;
        isStepping_ = true;
        while (!stopAsked) {
            if (HasLostAnOwner()) {
                stopAsked = true;
                break;
            }
            const Routine::Frame top = stack_.back();
            if (wait.kind == RoutineWait::Kind::Condition && wait.condition) {
                bool isMet = false;
                // A condition that fails stops the routine, since isMet stays false and the loop
                // ends.
                if (!Guard([&] { isMet = wait.condition(); }, [&] { return Place(); })) stopAsked = true;
                if (!isMet) {
                    // Asked again in the next frame at the earliest.
                    waitsSinceFrame = Clock::Get().Frame();
                    break;
                }
                // Cleared before going on, or the old condition would be asked again on the next
                // turn of this loop.
                wait = {};
            }
            // In here the coroutine may call Wait() or Enter(), or ask for its own stop.
            top.resume();
            if (stack_.back() != top) continue;  // it waits for another one, which begins at once
            // It waits for something that takes time, so the step ends here.
            if (!top.done()) break;
            failure = top.promise().failure_;
            // On the next turn the coroutine that waited for this one goes on.
            stack_.pop_back();
            if (stack_.empty()) {
                end = failure ? End::Failed : End::Done;
                break;
            }
            failure = nullptr;  // the one that waited for it finds it there
        }
        isStepping_ = false;
        // A routine that came to its end by itself keeps that result, even if a stop was asked for
        // during its last step.
        if (stopAsked && end == End::NotYet) end = End::Stopped;
        // Only now, when none of its coroutines is running any more, may they be destroyed.
        if (end != End::NotYet) Free();
    }

    void Stop() {
        // During its own step this only leaves the request, and Step() ends the task once the
        // coroutine has given control back.
        stopAsked = true;
        if (isStepping_ || end != End::NotYet) return;
        end = End::Stopped;
        Free();
    }

    std::string Place() const { return owner ? owner->Path() + ", routine" : "routine"; }

    RoutineHandle handle;
    Ref<Component> owner;
    RoutineOptions options;
    RoutineWait wait;
    int waitsSinceFrame = 0;
    double waitsUntil = 0;
    bool isPaused = false;
    bool stopAsked = false;
    bool isReported = false;  // its end was told to those who wait
    End end = End::NotYet;
    // Kept after the end for those who wait for this routine.
    std::exception_ptr failure;
    // How a routine that this one waited for failed; thrown inside this one when it goes on.
    std::exception_ptr waitedForFailure;

private:
    void Free() {
        // The stack's handles would point to nothing once the coroutines are gone.
        stack_.clear();
        routine_ = Routine();
    }

    Routine routine_;
    std::vector<Routine::Frame> stack_;
    bool isStepping_ = false;
};

void Routine::promise_type::Wait(RoutineWait wait) {
    task_->Wait(std::move(wait));
}
void Routine::promise_type::Enter(Frame child) {
    task_->Enter(child);
}
void Routine::promise_type::ThrowWhatWasWaitedFor() {
    // Taken out before it is thrown, so that the next wait doesn't find it again.
    if (task_->waitedForFailure) std::rethrow_exception(std::exchange(task_->waitedForFailure, nullptr));
}

Routines::Routines() {
    Engine::Get().At(Phase::Routines, [this] { StepAll(false); });
    Engine::Get().At(Phase::EndOfFrame, [this] { StepAll(true); });
}
Routines::~Routines() {
    // What one of them lets go of may ask for another one, and must not find it half destroyed.
    const auto all = std::move(tasks_);
}

Routines& Routines::Get() {
    return Engine::Part<Routines>();
}

RoutineHandle Routines::Start(Component& owner, Routine routine, RoutineOptions options) {
    // An empty handle counts as not running, and its methods do nothing.
    if (!routine.frame_ || Engine::Get().IsEnding()) return {};
    if (owner.IsDestroyed() || (!options.outlivesSwitchOff && !owner.Object().IsActive())) {
        LogError("A routine was not started: " + owner.Path() + " is not active");
        return {};
    }
    tasks_.push_back(std::make_unique<RoutineTask>(std::move(routine), Ref<Component>(&owner), std::move(options)));
    RoutineTask& task = *tasks_.back();
    // Numbers rise and new tasks go to the back, which keeps the list sorted for Find().
    task.handle.id_ = nextId_++;
    const RoutineHandle handle = task.handle;
    // While this isn't 0 no task is taken out of the list, so `task` stays valid through all that
    // its code does.
    ++stepping_;
    // The first part runs right here, up to the first wait; a short routine may have ended before
    // Start() returns.
    task.Step();
    WakeThoseWaitingFor(task);
    --stepping_;
    return handle;
}

RoutineTask* Routines::Find(RoutineHandle handle) const {
    // A binary search by number; removing tasks keeps the order it needs.
    const auto found = std::lower_bound(tasks_.begin(), tasks_.end(), handle.id_,
                                        [](const auto& task, std::uint64_t id) { return task->handle.id_ < id; });
    return found != tasks_.end() && (*found)->handle.id_ == handle.id_ ? found->get() : nullptr;
}

void Routines::StepAll(bool endOfFrame) {
    ++stepping_;
    // Those that start meanwhile have had their first step.
    const std::size_t count = tasks_.size();
    // By index, because a step may start routines and make the list grow.
    for (std::size_t i = 0; i < count; ++i) {
        RoutineTask& task = *tasks_[i];
        if (!task.IsDue(endOfFrame)) continue;
        // Step() then runs none of its code and ends it as stopped.
        if (!task.owner) task.stopAsked = true;
        task.Step();
        WakeThoseWaitingFor(task);
    }
    --stepping_;
    // Only the outermost call removes tasks, and only those whose end was told.
    if (stepping_ == 0) std::erase_if(tasks_, [](const auto& task) { return task->isReported; });
}

// Once for each routine that has ended, however it did.
void Routines::WakeThoseWaitingFor(RoutineTask& ended) {
    if (ended.end == RoutineTask::End::NotYet || ended.isReported) return;
    // Set before anything is called, so that calls from in there can't tell the same end twice.
    ended.isReported = true;
    ++stepping_;
    bool isAwaited = false;
    for (std::size_t i = 0; i < tasks_.size(); ++i) {
        RoutineTask& waiting = *tasks_[i];
        if (waiting.end != RoutineTask::End::NotYet || waiting.wait.kind != RoutineWait::Kind::Routine ||
            !(waiting.wait.routine == ended.handle) || waiting.isPaused)
            continue;
        isAwaited = true;
        // A stop is passed on: if A waits for B and B for C, stopping C stops B and, through the
        // call below, A.
        if (ended.end == RoutineTask::End::Stopped) {
            waiting.Stop();
        } else {
            // Before the step, which throws it inside the waiting routine, where it can be caught.
            waiting.waitedForFailure = ended.failure;
            waiting.wait = {};
            waiting.Step();
        }
        // Returns at once if that routine still runs.
        WakeThoseWaitingFor(waiting);
    }
    // Nobody was there to take the failure, so it goes to Guard() with the routine's place.
    if (ended.failure && !isAwaited) {
        Guard([&] { std::rethrow_exception(ended.failure); }, [&] { return ended.Place(); });
    }
    if (ended.options.onEnd && !Engine::Get().IsEnding()) {
        // Moved out of the task, so what it holds is let go at the end of this block.
        const Action onEnd = std::move(ended.options.onEnd);
        Guard([&] { onEnd(); }, [&] { return ended.Place(); });
    }
    --stepping_;
}

void Routines::StopAllOf(const Component& owner, bool isSwitchedOff) {
    for (std::size_t i = 0; i < tasks_.size(); ++i) {
        RoutineTask& task = *tasks_[i];
        if (task.end != RoutineTask::End::NotYet || task.owner.Id() != Handle(&owner)) continue;
        // When its owner is only switched off, such a routine goes on.
        if (isSwitchedOff && task.options.outlivesSwitchOff) continue;
        task.Stop();
        WakeThoseWaitingFor(task);
    }
}

bool RoutineHandle::IsRunning() const {
    // Without an engine there is no list to search, and asking for one would throw.
    const RoutineTask* task = id_ != 0 && Engine::Exists() ? Routines::Get().Find(*this) : nullptr;
    // One that was asked to stop counts as ended, even while its last step still runs.
    return task && task->end == RoutineTask::End::NotYet && !task->stopAsked;
}

void RoutineHandle::Stop() const {
    if (!IsRunning()) return;
    // Running means it is in the list, so Find() has a result here.
    RoutineTask& task = *Routines::Get().Find(*this);
    task.Stop();
    Routines::Get().WakeThoseWaitingFor(task);
}

void RoutineHandle::Pause() const {
    if (IsRunning()) Routines::Get().Find(*this)->isPaused = true;
}

void RoutineHandle::Resume() const {
    if (!IsRunning()) return;
    RoutineTask& task = *Routines::Get().Find(*this);
    if (!task.isPaused) return;
    task.isPaused = false;
    // The wait is dropped and not taken up again: paused one second into a wait of five, the
    // routine goes on at once when resumed.
    task.wait = {};
    task.Step();
    Routines::Get().WakeThoseWaitingFor(task);
}

// This task has no owner and isn't in the list of Routines, so only its holder steps it.
SteppedRoutine::SteppedRoutine(Routine routine)
    : task_(std::make_unique<RoutineTask>(std::move(routine), nullptr, RoutineOptions{})) {}
SteppedRoutine::~SteppedRoutine() = default;

bool SteppedRoutine::Step() {
    if (task_->end != RoutineTask::End::NotYet) return false;
    // IsDue() isn't asked, so waits for time or frames are over with the next call; only an unmet
    // condition holds it back.
    task_->Step();
    // Thrown on to the caller once; later calls return false.
    if (task_->failure) std::rethrow_exception(std::exchange(task_->failure, nullptr));
    return task_->end == RoutineTask::End::NotYet;
}

}  // namespace hearth
