/*
 * Turns elapsed time into property values and action calls, once a frame while a tween runs. A
 * Tween or Sequence only fills in a TweenState; Start hands it to Tweens, which keeps the list and
 * from then on drives it from Run. There Update works out the time since the wait ended, Show
 * turns it into a round and a share of that round, and Write or RunSteps carries the result out.
 * Swings are offsets on top of other values, so Run lifts them first and applies them last.
 * Finished tweens are only marked with isOver and erased after the walk.
 */
#include "engine/frame/Tween.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Guard.h"
#include "engine/base/Random.h"
#include "engine/frame/Engine.h"

namespace hearth {

using Values = TweenProperty::Values;

// One record serves three forms: a plain way from `from` to `to`, a swing when `swing` is not
// empty, and a sequence when isSequence is set. A sequence has no property of its own and only
// passes its time on to its steps.
struct TweenState {
    std::uint64_t id = 0;
    Handle target;
    TweenProperty property;
    Values from{}, to{};
    double wait = 0, seconds = 0;
    int loops = 1;
    LoopKind loopKind = LoopKind::Restart;
    Ease ease;
    bool isUnscaled = false, isSnapped = false;
    Action onStart, onUpdate, onComplete;

    // A swing's way as points; it starts and ends at rest.
    std::vector<Vector3> swing;
    // `base` is the value found under the swing, `written` what the property held once the offset
    // was added. Lift compares against `written` to see whether the value is still its own.
    Values base{}, written{};
    Vector3 offset;
    bool isSwinging = false;

    // A sequence's steps, each with the time at which it begins.
    struct Step {
        double begin;
        std::unique_ptr<TweenState> tween;
    };
    std::vector<Step> steps;
    double lastStepBegin = 0;
    bool isSequence = false;

    // On the tween's own clock, scaled or unscaled. Steps of a sequence never use it: their time
    // comes from the sequence, whose clock therefore counts for them too.
    double startedAt = 0;
    int loop = 0;
    // hasBegun and isStepDone are cleared for the steps in each new round of a sequence, but
    // hasFrom stays, so a repeated step starts from the value read the first time.
    bool hasBegun = false, hasFrom = false, isOver = false, isStepDone = false;

    double Now() const { return isUnscaled ? Clock::Get().UnscaledTime() : Clock::Get().Time(); }
    // An endless tween counts as one round. A wait of 0.1 and three rounds of 0.5 give 1.6.
    double Length() const { return wait + (loops < 0 ? 1 : loops) * seconds; }

    void Call(const Action& action) const {
        if (action) Guard([&] { action.CallIfAlive(); }, [] { return std::string("a tween's action"); });
    }

    // What fails in a property is this property's failure: the tween itself goes on to its end, and so do all others.
    template <class Access>
    void Use(Access&& access) const {
        Guard(access, [] { return std::string("a tween's property"); });
    }

    // Reads the start value; true for the first time ever, not for a repeated step of a sequence.
    void Begin() {
        hasBegun = true;
        if (!hasFrom && property.read && swing.empty()) {
            Use([&] { from = property.read(); });
            hasFrom = true;
        }
        Call(onStart);
    }

    void Write(float share) {
        const float way = ease(share);
        if (!swing.empty()) {
            // With five points and a way of 0.625, place is 2.5: leg 2, half done, and t * (2 - t)
            // makes that 0.75, so the movement slows down towards each point. The cap at size - 2
            // keeps leg + 1 inside the list when the way is 1. Only the offset is stored here;
            // Apply adds it to the property later.
            const float place = way * static_cast<float>(swing.size() - 1);
            const auto leg = std::min(static_cast<std::size_t>(std::max(place, 0.0f)), swing.size() - 2);
            const float t = place - static_cast<float>(leg);
            offset = Lerp(swing[leg], swing[leg + 1], t * (2 - t));
            isSwinging = true;
            return;
        }
        if (!property.write) return;
        Values values;
        for (std::size_t i = 0; i < values.size(); ++i) {
            // At the end the target value is taken as it is, free of rounding errors. The ease is
            // asked as well, because a curve may end somewhere other than at 1.
            values[i] = share >= 1 && way == 1 ? to[i] : from[i] + (to[i] - from[i]) * way;
            if (isSnapped) values[i] = std::round(values[i]);
        }
        Use([&] { property.write(values); });
    }

    // Brings everything to the state of `time` seconds after the wait. True when that is the end.
    bool Show(double time) {
        // The small tolerance keeps a sum of frame times that falls just short from costing
        // another frame. An endless tween never gets here as last.
        const bool isLast = loops >= 0 && time >= seconds * loops - 1e-6;
        int newLoop = 0;
        double inLoop = time;
        // The last round is pinned to its end, since dividing would already give the round after
        // it. Three rounds of 0.5 at time 0.7 are round 1 with 0.2 in it, which there and back
        // shows as share 0.6; at 1.5 they are round 2 with the full 0.5.
        if (isLast) {
            newLoop = std::max(loops - 1, 0);
            inLoop = seconds;
        } else if (seconds > 0) {
            newLoop = static_cast<int>(time / seconds);
            inLoop = time - newLoop * seconds;
        }
        const bool isBack = loopKind == LoopKind::ThereAndBack && newLoop % 2 == 1;
        if (isSequence)
            ShowSteps(inLoop, newLoop, isBack);
        else
            Write(seconds <= 0 ? 1 : static_cast<float>(isBack ? 1 - inLoop / seconds : inLoop / seconds));
        // Set only now, because ShowSteps needs the old round to know which ones it has to finish.
        loop = newLoop;
        return isLast;
    }

    void ShowSteps(double time, int newLoop, bool isBack) {
        while (loop < newLoop) {  // finish the running round first, so that no action is left out
            // A round that runs back has no actions of its steps to catch up on, so only forward
            // rounds are run to their end.
            if (!(loopKind == LoopKind::ThereAndBack && loop % 2 == 1)) RunSteps(seconds);
            ++loop;
            for (Step& step : steps) step.tween->isStepDone = step.tween->hasBegun = false;
        }
        if (!isBack) return RunSteps(time);
        // Going back, the later steps write first, so that of several on one property the earliest
        // has the last word. In a sequence of 1 second, 0.2 into the way back, a step that begins
        // at 0.5 is shown at 0.3. Steps without a start value, such as calls, swings and inner
        // sequences, are left out.
        for (auto step = steps.rbegin(); step != steps.rend(); ++step) {
            const double local = seconds - time - step->begin - step->tween->wait;
            if (step->tween->hasFrom && step->tween->target.IsAlive()) step->tween->Show(std::max(local, 0.0));
        }
    }

    void RunSteps(double time) {
        // An action of a step may stop the whole sequence; isOver then keeps the remaining steps
        // from running.
        for (std::size_t i = 0; i < steps.size() && !isOver; ++i) {
            TweenState& step = *steps[i].tween;
            const double local = time - steps[i].begin - step.wait;
            if (step.isStepDone || local < -1e-6) continue;
            // A call has no target at all and must still run; a step whose target was destroyed is
            // passed over without any action.
            if (!step.target.IsNone() && !step.target.IsAlive()) {
                step.isStepDone = true;
                continue;
            }
            // Begun in the order of the list, so a step reads what the ones before it have
            // written. After a long frame a short step still begins, reaches its end and completes
            // in this one pass.
            if (!step.hasBegun) step.Begin();
            const bool isDone = step.Show(std::max(local, 0.0));
            step.Call(step.onUpdate);
            if (!isDone) continue;
            step.isStepDone = true;
            step.isSwinging = false;
            step.Call(step.onComplete);
        }
    }

    // Takes the swing's offset away again, unless somebody else has written the property since.
    void Lift() {
        if (!isSwinging) return;
        isSwinging = false;
        Use([&] {
            if (written == property.read()) property.write(base);
        });
    }
    void Apply() {
        if (swing.empty() || !isSwinging) return;
        Use([&] {
            // Read afresh each time, so movement by others is kept. With 10 below and an offset of
            // 2 the property shows 12; Lift finds 12 and puts 10 back, but leaves a 50 that
            // somebody set meanwhile.
            base = property.read();
            written = {base[0] + offset.x, base[1] + offset.y, base[2] + offset.z, base[3]};
            property.write(written);
            // Read back because the property may not return exactly the numbers it was given, and
            // Lift compares for equality.
            written = property.read();
        });
    }
};

Tween::Tween(std::unique_ptr<TweenState> state) : state_(std::move(state)) {}
// Defined here, where TweenState is complete, as the unique_ptr needs the whole type to delete it.
Tween::~Tween() = default;
Tween::Tween(Tween&&) noexcept = default;
Tween& Tween::operator=(Tween&&) noexcept = default;

Tween::Tween(Tracked& target, TweenProperty property, Values end, double seconds)
    : state_(std::make_unique<TweenState>()) {
    state_->target = Handle(&target);
    state_->property = std::move(property);
    state_->to = end;
    state_->seconds = std::max(seconds, 0.0);
}

Tween Tween::Punch(Tracked& target, TweenProperty property, Vector3 strength, double seconds, int vibrations,
                   float elasticity) {
    Tween tween(target, std::move(property), {}, seconds);
    // Ten vibrations a second for 0.5 seconds make 5 legs and 6 points. The inner ones get the
    // sizes 1, 0.75, 0.5 and 0.25 with changing sign. At least two legs are needed for one point
    // away from rest and to keep legs - 1 above zero.
    const int legs = std::max(2, static_cast<int>(vibrations * seconds));
    tween.state_->swing.resize(static_cast<std::size_t>(legs) + 1);
    for (int i = 1; i < legs; ++i) {
        const float size = 1 - static_cast<float>(i - 1) / static_cast<float>(legs - 1);
        tween.state_->swing[static_cast<std::size_t>(i)] = strength * (i % 2 == 1 ? size : -size * elasticity);
    }
    tween.state_->ease = EaseKind::Linear;
    return tween;
}

Tween Tween::Shake(Tracked& target, TweenProperty property, Vector3 strength, double seconds, int vibrations,
                   float randomness) {
    Tween tween(target, std::move(property), {}, seconds);
    const int legs = std::max(2, static_cast<int>(vibrations * seconds));
    tween.state_->swing.resize(static_cast<std::size_t>(legs) + 1);
    float angle = Random::Get().Float(0, 360);
    for (int i = 1; i < legs; ++i) {
        const float size = 1 - static_cast<float>(i) / static_cast<float>(legs);
        // Half a turn plus a random deviation: with a randomness of 0 it swings to and fro on one
        // line. For 5 legs the sizes are 0.8, 0.6, 0.4 and 0.2.
        angle += 180 + Random::Get().Float(-randomness, randomness);
        const float radians = angle * 3.14159265f / 180;
        tween.state_->swing[static_cast<std::size_t>(i)] =
            strength * Vector3(std::cos(radians) * size, std::sin(radians) * size, std::cos(radians) * size);
    }
    tween.state_->ease = EaseKind::Linear;
    return tween;
}

// Like the other setters it changes the state in place and returns a reference to the same object,
// so a chain moves nothing. To keep the result beyond the statement, store it as a Tween, not as a
// reference.
Tween&& Tween::Wait(double seconds) && {
    return state_->wait = std::max(seconds, 0.0), std::move(*this);
}
Tween&& Tween::With(Ease ease) && {
    return state_->ease = std::move(ease), std::move(*this);
}
Tween&& Tween::Unscaled() && {
    return state_->isUnscaled = true, std::move(*this);
}
Tween&& Tween::Loop(int times, LoopKind kind) && {
    state_->loops = times;
    state_->loopKind = kind;
    return std::move(*this);
}
Tween&& Tween::Snapped() && {
    return state_->isSnapped = true, std::move(*this);
}
Tween&& Tween::OnStart(Action action) && {
    return state_->onStart = std::move(action), std::move(*this);
}
Tween&& Tween::OnUpdate(Action action) && {
    return state_->onUpdate = std::move(action), std::move(*this);
}
Tween&& Tween::OnComplete(Action action) && {
    return state_->onComplete = std::move(action), std::move(*this);
}

TweenHandle Tween::Start() && {
    return Tweens::Get().Start(std::move(state_));
}

Sequence::Sequence(Tracked& target) : Tween(target, {}, {}, 0) {
    state_->isSequence = true;
    state_->ease = EaseKind::Linear;
}

void Sequence::Append(Tween step) {
    // The new step begins where the sequence ends so far.
    state_->lastStepBegin = state_->seconds;
    Join(std::move(step));
}

void Sequence::Join(Tween step) {
    if (step.state_->loops < 0) step.state_->loops = 1;  // an endless step would keep the sequence from ending
    // Steps that begin together make the sequence as long as the longest: 0.3 beside a wait of 0.1
    // and 0.5 gives 0.6. This must come before the next line, which moves the step's state away.
    state_->seconds = std::max(state_->seconds, state_->lastStepBegin + step.state_->Length());
    state_->steps.push_back({state_->lastStepBegin, std::move(step.state_)});
}

void Sequence::AppendCall(Action action) {
    // A step with neither target nor property and no length: it is done, and calls its action, as
    // soon as the sequence reaches its begin.
    auto call = std::make_unique<TweenState>();
    call->onComplete = std::move(action);
    Append(Tween(std::move(call)));
}

void Sequence::AppendPause(double seconds) {
    state_->seconds += std::max(seconds, 0.0);
    // A step joined after a pause begins after it, not with the step before it.
    state_->lastStepBegin = state_->seconds;
}

Sequence&& Sequence::Then(Tween step) && {
    return Append(std::move(step)), std::move(*this);
}
Sequence&& Sequence::Together(Tween step) && {
    return Join(std::move(step)), std::move(*this);
}
Sequence&& Sequence::Call(Action action) && {
    return AppendCall(std::move(action)), std::move(*this);
}
Sequence&& Sequence::Pause(double seconds) && {
    return AppendPause(seconds), std::move(*this);
}

Tweens::Tweens() {
    Engine::Get().At(Phase::Tweens, [this] { Run(); });
}
Tweens::~Tweens() = default;

Tweens& Tweens::Get() {
    return Engine::Part<Tweens>();
}

TweenHandle Tweens::Start(std::unique_ptr<TweenState> state) {
    TweenHandle handle;
    // The handle returned here has id 0, which counts as not running.
    if (!state || !state->target.IsAlive() || Engine::Get().IsEnding()) return handle;
    // Without length an endless tween would never reach a last round.
    if (state->seconds <= 0 && state->loops < 0) state->loops = 1;
    // Rising ids added at the back keep the list sorted, which the binary search in Find relies
    // on.
    state->id = handle.id_ = nextId_++;
    state->startedAt = state->Now();
    all_.push_back(std::move(state));
    // Refers to the state itself, not to its place in the list: an action run by End may start
    // more tweens and make the vector move its elements.
    TweenState& started = *all_.back();
    if (started.seconds <= 0 && started.wait <= 0) End(started, true, true);
    return handle;
}

TweenState* Tweens::Find(std::uint64_t id) const {
    const auto found = std::lower_bound(all_.begin(), all_.end(), id,
                                        [](const auto& state, std::uint64_t i) { return state->id < i; });
    return found != all_.end() && (*found)->id == id && !(*found)->isOver ? found->get() : nullptr;
}

void Tweens::Run() {
    // While this is above zero nothing is erased, and End knows that the swings are already
    // lifted.
    ++walking_;
    LiftSwings();
    for (std::size_t i = 0; i < all_.size(); ++i)  // those started on the way have their first values now
        if (!all_[i]->isOver) Update(*all_[i]);
    ApplySwings();
    --walking_;
    Sweep();
}

void Tweens::Update(TweenState& state) {
    if (!state.target.IsAlive()) {
        state.isOver = true;
        return;
    }
    const double time = state.Now() - state.startedAt - state.wait;
    if (time < -1e-6) return;
    if (!state.hasBegun) state.Begin();
    // The start action may have stopped or completed this very tween.
    if (state.isOver) return;
    const bool isLast = state.Show(std::max(time, 0.0));
    if (isLast) state.isOver = true;  // gone before its last actions run
    state.Call(state.onUpdate);
    if (isLast) state.Call(state.onComplete);
}

// Swings lie on top of the value that everything else gives a property. They are taken off in reverse order before
// anybody reads or writes it, and put on again afterwards.
void Tweens::LiftSwings() {
    const auto liftAll = [](auto&& self, TweenState& state) -> void {
        for (auto step = state.steps.rbegin(); step != state.steps.rend(); ++step) self(self, *step->tween);
        if (state.isSwinging && (state.target.IsNone() || state.target.IsAlive())) {
            state.Lift();
            state.isSwinging = true;  // still under way
        }
    };
    // Two swings on a value of 10 may have made it 11 and then 13. Taking off the second brings
    // back 11, which the first recognises as its own and turns into 10. The other way round the
    // first would find 13 and leave it.
    for (auto state = all_.rbegin(); state != all_.rend(); ++state)
        if (!(*state)->isOver) liftAll(liftAll, **state);
}

void Tweens::ApplySwings() {
    const auto applyAll = [](auto&& self, TweenState& state) -> void {
        if (state.isSwinging && state.target.IsAlive()) state.Apply();
        for (const TweenState::Step& step : state.steps) self(self, *step.tween);
    };
    for (std::size_t i = 0; i < all_.size(); ++i)
        if (!all_[i]->isOver) applyAll(applyAll, *all_[i]);
}

void Tweens::End(TweenState& state, bool jump, bool withActions) {
    const bool isOutside = walking_ == 0;
    // Between frames the swings lie on the properties and have to come off first. This stands
    // before isOver is set, because LiftSwings passes over tweens that have ended, and this one's
    // offset would stay.
    if (isOutside) LiftSwings();
    state.isOver = true;
    if (jump && state.loops >= 0 && state.target.IsAlive()) {
        if (!withActions) {
            // Clears the completion actions down through inner sequences; start and update actions
            // still run.
            const std::function<void(TweenState&)> silence = [&](TweenState& s) {
                s.onComplete = nullptr;
                for (TweenState::Step& step : s.steps) silence(*step.tween);
            };
            silence(state);
        }
        // One still in its wait has not read its start value yet.
        if (!state.hasBegun) state.Begin();
        state.isOver = false;  // steps of a sequence run on to their ends
        state.Show(state.seconds * state.loops);
        state.isOver = true;
        if (isOutside) ApplySwings();
        state.Call(state.onUpdate);
        state.Call(state.onComplete);
    } else if (isOutside) {
        ApplySwings();
    }
}

void Tweens::Sweep() {
    // Only outside a walk, since Run and Update hold indexes and references into the list.
    if (walking_ == 0) std::erase_if(all_, [](const auto& state) { return state->isOver; });
}

void Tweens::Stop(const Tracked& target) {
    const Handle handle(&target);
    for (std::size_t i = 0; i < all_.size(); ++i)
        if (!all_[i]->isOver && all_[i]->target == handle) End(*all_[i], false, false);
}

void Tweens::Complete(const Tracked& target, bool withActions) {
    const Handle handle(&target);
    // Tweens that the completion actions start are added behind this count and are left to run.
    const std::size_t count = all_.size();
    for (std::size_t i = 0; i < count && i < all_.size(); ++i)
        if (!all_[i]->isOver && all_[i]->target == handle) End(*all_[i], true, withActions);
}

void Tweens::CompleteAll() {
    const std::size_t count = all_.size();
    for (std::size_t i = 0; i < count && i < all_.size(); ++i)
        if (!all_[i]->isOver) End(*all_[i], true, true);
}

bool Tweens::IsRunning(const Tracked& target) const {
    // Only the target of a sequence itself is compared, not those of its steps.
    const Handle handle(&target);
    return std::any_of(all_.begin(), all_.end(),
                       [&](const auto& state) { return !state->isOver && state->target == handle; });
}

Tween Progress(Tracked& target, double seconds, std::function<void(float)> write) {
    // Starts from zeros and ends with 1 in the first number, the only one passed on.
    return Tween(target, {[] { return Values{}; }, [write = std::move(write)](const Values& v) { write(v[0]); }}, {1},
                 seconds)
        .With(EaseKind::Linear);
}

bool TweenHandle::IsRunning() const {
    // The engine is asked for first, so that a handle kept beyond its end does not reach for
    // Tweens.
    return id_ != 0 && Engine::Exists() && Tweens::Get().Find(id_);
}
void TweenHandle::Stop() const {
    if (IsRunning()) Tweens::Get().End(*Tweens::Get().Find(id_), false, false);
}
void TweenHandle::Complete(bool withActions) const {
    if (IsRunning()) Tweens::Get().End(*Tweens::Get().Find(id_), true, withActions);
}

}  // namespace hearth
