#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Color.h"
#include "engine/base/Ref.h"
#include "engine/base/Vector.h"
#include "engine/frame/Ease.h"

namespace hearth {

// A property as a tween sees it: up to four numbers that can be read and written.
struct TweenProperty {
    using Values = std::array<float, 4>;
    std::function<Values()> read;
    std::function<void(const Values&)> write;
};

enum class LoopKind { Restart, ThereAndBack };

// Refers to a started tween; may be kept for ever.
class TweenHandle {
public:
    bool IsRunning() const;
    void Stop() const;
    void Complete(bool withActions = true) const;

private:
    friend class Tweens;
    std::uint64_t id_ = 0;
};

struct TweenState;

// The description of a change over time. It is put together first and begins with Start:
//
//     ScaleTo(transform, 1.2f, 0.3).Wait(0.1).With(EaseKind::OutBack).OnComplete([this] { Close(); }).Start();
//
// It belongs to its target (a transform or a component): it goes on while that one's object is inactive and vanishes
// without a call when it is destroyed. The start value is read when the tween really begins, after its wait, and
// nothing is written before. Of several on one property the one started last writes last.
class Tween {
public:
    // `end` is where the property will be after `seconds`. Zero seconds mean at once, inside Start.
    Tween(Tracked& target, TweenProperty property, TweenProperty::Values end, double seconds);
    ~Tween();
    Tween(Tween&&) noexcept;
    Tween& operator=(Tween&&) noexcept;

    // A swing about whatever value everything else gives the property; however it ends, exactly that value stays.
    // Punch: to `strength`, back beyond the start by the share `elasticity`, and to rest in so many vibrations a
    // second.
    static Tween Punch(Tracked& target, TweenProperty property, Vector3 strength, double seconds, int vibrations = 10,
                       float elasticity = 1);
    // Shake: in random directions, less and less. `randomness` in degrees; 0 keeps to one line.
    static Tween Shake(Tracked& target, TweenProperty property, Vector3 strength, double seconds, int vibrations = 10,
                       float randomness = 90);

    Tween&& Wait(double seconds) &&;
    Tween&& With(Ease ease) &&;
    Tween&& Unscaled() &&;                                          // keeps real time when the game's is stretched
    Tween&& Loop(int times, LoopKind kind = LoopKind::Restart) &&;  // -1: for ever
    Tween&& Snapped() &&;                                           // to whole units
    Tween&& OnStart(Action action) &&;                              // after the wait
    Tween&& OnUpdate(Action action) &&;                             // after the value was written
    Tween&& OnComplete(Action action) &&;                           // after the tween was removed

    TweenHandle Start() &&;

protected:
    explicit Tween(std::unique_ptr<TweenState> state);
    std::unique_ptr<TweenState> state_;

    friend class Sequence;
    friend class Tweens;
};

// Tweens one after another or together, played as one:
//
//     Sequence(cell).Then(ScaleTo(...)).Together(FadeTo(...)).Call([] { ... }).Pause(0.2).Start();
class Sequence : public Tween {
public:
    explicit Sequence(Tracked& target);

    Sequence&& Then(Tween step) &&;
    Sequence&& Together(Tween step) &&;  // begins with the step before it
    Sequence&& Call(Action action) &&;
    Sequence&& Pause(double seconds) &&;
    // The same for building in a loop.
    void Append(Tween step);
    void Join(Tween step);
    void AppendCall(Action action);
    void AppendPause(double seconds);
};

// All tweens that run.
class Tweens {
public:
    Tweens();
    ~Tweens();
    static Tweens& Get();

    // The values stay where they are, and nothing is called.
    void Stop(const Tracked& target);
    // The values jump to their ends and the completion actions run inside the call, in the order in which the tweens
    // were started, those in their wait included. Endless ones just stop.
    void Complete(const Tracked& target, bool withActions = true);
    void CompleteAll();
    bool IsRunning(const Tracked& target) const;

private:
    friend class Tween;
    friend class TweenHandle;

    TweenHandle Start(std::unique_ptr<TweenState> state);
    TweenState* Find(std::uint64_t id) const;
    void Run();
    void Update(TweenState& state);
    void End(TweenState& state, bool jump, bool withActions);
    void LiftSwings();
    void ApplySwings();
    void Sweep();

    std::vector<std::unique_ptr<TweenState>> all_;  // by rising id
    std::uint64_t nextId_ = 1;
    int walking_ = 0;
};

// Any number, from 0 to 1, for code that does the rest itself.
Tween Progress(Tracked& target, double seconds, std::function<void(float)> write);

}  // namespace hearth
