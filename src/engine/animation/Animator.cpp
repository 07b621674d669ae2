/*
 * Plays the states of an animator graph, once in each animation phase for every animator on the
 * running list. A turn moves the clocks on, ends a passage that is over, enters the requested
 * states, looks for a due transition unless two states are mixing, then poses the parts and tells
 * the behaviours. now_ is the state it is in and next_ the one it is going over to, if any. Play
 * and the setters of parameters just leave their wishes for that turn, and Wake puts an animator
 * that rests back on the list.
 */
#include "engine/animation/Animator.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/ContentFolder.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/content/ComponentType.h"
#include "engine/content/ContentCheck.h"
#include "engine/content/Templates.h"
#include "engine/frame/Engine.h"

namespace hearth {

HEARTHFOLD_COMPONENT(Animator);

// Only the layouts know whether what an animator moves is there.
static const ContentCheck checksParts([](Mistakes& mistakes) {
    for (const std::string& name : Templates::Get().Names()) {
        const Ref<SceneObject> layout = Templates::Get().Find(name);
        if (!layout) continue;
        for (const Ref<Animator>& animator : layout->GetAllBelow<Animator>(true))
            for (const std::string& part : animator->MissingParts())
                mistakes.Add(
                    NameOfContent(Templates::Get().FileOf(name)), 0,
                    "the animator of " + animator->Object().Name() + " moves \"" + part + "\", which isn't there");
    }
});

using animator::Movement;
using animator::ParameterKind;
using animator::Transition;

// Those that are switched on, in the order in which they were.
class Animators {
public:
    Animators() {
        Engine::Get().At(Phase::Animation, [this] { RunAll(); });
    }

    void Add(Animator& animator) { running_.emplace_back(&animator); }
    void Remove(Animator& animator) {
        // Only empties the place, since RunAll may be walking the list; the next RunAll drops it.
        for (Ref<Animator>& running : running_)
            if (running == Ref(&animator)) running = nullptr;
    }

private:
    void RunAll() {
        std::erase_if(running_, [](const Ref<Animator>& animator) { return !animator; });
        // The count is taken beforehand, so animators added during the walk wait for the next
        // frame; the index stays good when the list grows.
        for (std::size_t i = 0, count = running_.size(); i < count; ++i) {
            const Ref<Animator> animator = running_[i];  // a state's behaviour may switch any of them off, or others on
            if (!animator) continue;
            const double step = animator->isUnscaled_ ? Clock::Get().UnscaledStep() : Clock::Get().Step();
            Guard([&] { animator->Run(static_cast<float>(step)); }, [&] { return animator->Path(); });
            if (!animator || !animator->CanRest()) continue;
            animator->isResting_ = true;
            running_[i] = nullptr;
        }
    }

    std::vector<Ref<Animator>> running_;
};

void Animator::OnEnabled() {
    isRunning_ = true;
    // A Play made while it was off comes after this in the same turn, so one with seconds mixes
    // out of the first state.
    if (graph_ && !graph_->states.empty())
        requests_.insert(requests_.begin(), {0, 0});  // before what was asked meanwhile
    beat_ = ahead_;
    isChanged_ = true;
    Engine::Part<Animators>().Add(*this);
}

void Animator::OnDisabled() {
    isRunning_ = isResting_ = false;
    Engine::Part<Animators>().Remove(*this);
    // An empty pose gives each property back what lies below. The joints go too and are looked up
    // afresh at the next turn.
    for (Joint& joint : joints_) joint.part.Show({});
    joints_.clear();
    now_ = next_ = {};
    passage_ = {};
    for (std::size_t i = 0; i < parameters_.size(); ++i)
        if (graph_ && graph_->parameters[i].kind == ParameterKind::Trigger) parameters_[i] = 0;
}

void Animator::SetGraph(Ref<AnimatorGraph> graph) {
    const bool wasRunning = isRunning_;
    // Must happen while graph_ is still the old one, as the parameters are matched to its list by
    // index. Parameters and requests hold to the old graph's indexes, so they are dropped.
    if (wasRunning) OnDisabled();
    graph_ = graph;
    parameters_.clear();
    requests_.clear();
    if (wasRunning) OnEnabled();
}

std::size_t Animator::ParameterIndex(std::string_view name) const {
    const std::size_t index = graph_ ? graph_->FindParameter(name) : AnimatorGraph::None;
    if (index == AnimatorGraph::None) LogWarning(Path() + " has no parameter \"" + std::string(name) + '"');
    return index;
}

float Animator::Number(std::string_view parameter) const {
    const std::size_t index = ParameterIndex(parameter);
    return index == AnimatorGraph::None ? 0 : Value(index);
}

void Animator::SetNumber(std::string_view parameter, float value) {
    const std::size_t index = ParameterIndex(parameter);
    // An unchanged value doesn't wake it, so code may set the same one every frame and let it
    // rest.
    if (index == AnimatorGraph::None || Value(index) == value) return;
    SetValue(index, value);
    Wake();
}

void Animator::SetValue(std::size_t parameter, float value) {
    // Until the first change Value reads the graph's own defaults; then all of them are copied at
    // once, so that indexes match.
    if (parameters_.empty())
        for (const animator::Parameter& each : graph_->parameters) parameters_.push_back(each.value);
    parameters_[parameter] = value;
}

void Animator::NearNumber(std::string_view parameter, float value, float seconds) {
    const float now = Number(parameter);
    // The exponential makes the result independent of the frame rate: with `seconds` 0.1, one step
    // of 0.1 covers about 0.63 of the way, and so do two of 0.05.
    const float share = seconds <= 0 ? 1 : 1 - std::exp(-static_cast<float>(Clock::Get().Step()) / seconds);
    SetNumber(parameter, now + (value - now) * share);
}

const std::string& Animator::State() const {
    static const std::string none;
    return now_.state == AnimatorGraph::None || !graph_ ? none : graph_->states[now_.state].name;
}

const animator::State* Animator::FindState(std::string_view name) const {
    const std::size_t index = graph_ ? graph_->FindState(name) : AnimatorGraph::None;
    return index == AnimatorGraph::None ? nullptr : &graph_->states[index];
}

float Animator::LengthOf(std::string_view state) const {
    const animator::State* found = FindState(state);
    return found ? found->seconds : 0;
}

void Animator::Play(std::string_view state, float seconds) {
    Ask(state, seconds, false);
}

void Animator::PlayEnd(std::string_view state) {
    Ask(state, 0, true);
}

void Animator::Ask(std::string_view state, float seconds, bool isEnd) {
    const std::size_t index = graph_ ? graph_->FindState(state) : AnimatorGraph::None;
    if (index == AnimatorGraph::None) return LogWarning(Path() + " has no state \"" + std::string(state) + '"');
    requests_.push_back({index, seconds, isEnd});
    Wake();
}

void Animator::Restart() {
    if (!graph_ || graph_->states.empty()) return;
    requests_.push_back({0, 0});
    Wake();
}

void Animator::Wake() {
    isChanged_ = true;
    if (std::exchange(isResting_, false)) Engine::Part<Animators>().Add(*this);
}

bool Animator::CanRest() const {
    // A change, even one during its last turn, earns it another turn. A state that isn't endless
    // must have passed: one of 2 seconds lets it rest from 2 on.
    return isRunning_ && !isChanged_ && !IsPassing() &&
           (now_.state == AnimatorGraph::None || (!graph_->states[now_.state].isEndless && Share(now_) >= 1));
}

float Animator::Share(const Playing& playing) const {
    const float length = graph_->states[playing.state].seconds;
    return length > 0 ? static_cast<float>(playing.seconds / length) : 1;
}

float Animator::Pace(const Playing& playing) const {
    if (playing.state == AnimatorGraph::None) return 1;
    const animator::State& state = graph_->states[playing.state];
    return state.pace.IsNone() ? state.speed : state.speed * state.pace.At(Value(state.pace.parameter));
}

void Animator::Note(Moment::What what, const Playing& playing) {
    // Keeps a copy of the passage, since later steps of the same turn may replace it before the
    // behaviours are told.
    if (playing.state != AnimatorGraph::None) moments_.push_back({what, playing.state, Share(playing), passage_});
}

void Animator::Run(float step) {
    // Cleared first, so that whatever changes from here on asks for another turn.
    isChanged_ = false;
    if (!graph_ || graph_->states.empty()) return;
    step *= speed_;
    beat_ += step * Pace(IsPassing() ? next_ : now_);
    for (Playing* playing : {&now_, &next_}) playing->seconds += step * Pace(*playing);
    if (IsPassing()) {
        passed_ += step;
        passage_.share = std::min(1.f, passed_ / passageSeconds_);
        if (passed_ >= passageSeconds_) {
            // The next state becomes the current one with the time it has already run, and the old
            // one is noted as left.
            Note(Moment::Left, std::exchange(now_, std::exchange(next_, {})));
            isChanged_ = true;
        }
    } else {
        passage_ = {};
    }
    for (const Request& request : std::exchange(requests_, {})) {
        Enter(request.state, request.seconds, {});
        // Requests with isEnd come with 0 seconds, so Enter has already made the state now_.
        if (request.isEnd) now_.seconds = graph_->states[request.state].seconds;
    }
    // While two states mix, no transition is looked at; only a request can break into the passage.
    if (!IsPassing()) TakeTransition();
    Note(Moment::Frame, now_);
    Note(Moment::Frame, next_);
    Show();
    TellMoments();
}

// Last of all, because a behaviour may do anything to the animator and its object.
void Animator::TellMoments() {
    const Ref<Animator> self = this;
    const Ref<AnimatorGraph> graph = graph_;
    std::vector<Moment> moments;
    moments.swap(moments_);
    for (const Moment& moment : moments) {
        // A behaviour may destroy the animator, switch it off or change its graph, so all of this
        // is tested before each call.
        for (std::size_t i = 0; self && isRunning_ && graph_ == graph && i < Object().Components().size(); ++i) {
            auto* behaviour = dynamic_cast<StateBehaviour*>(Object().Components()[i].get());
            if (!behaviour || !behaviour->IsEnabled()) continue;
            if (!behaviour->OfState().empty() && behaviour->OfState() != graph->states[moment.state].name) continue;
            const auto tell = [&] {
                passage_ = moment.passage;
                if (moment.what == Moment::Entered)
                    behaviour->OnStateEntered(*this);
                else if (moment.what == Moment::Frame)
                    behaviour->OnStateFrame(*this, moment.share);
                else
                    behaviour->OnStateLeft(*this, moment.share);
            };
            Guard(tell, [&] { return behaviour->Path(); });
        }
    }
    if (!self) return;
    moments.clear();
    if (moments_.empty()) moments_.swap(moments);  // keeps its memory
}

void Animator::TakeTransition() {
    // The state's own transitions come before those from anywhere, and the first that is due wins.
    for (const auto* transitions : {&graph_->states[now_.state].transitions, &graph_->fromAnywhere}) {
        for (const Transition& transition : *transitions) {
            if (!IsDue(transition)) continue;
            // Takes the triggers of this transition alone; others stay set for a later one.
            for (const animator::Condition& condition : transition.conditions)
                if (graph_->parameters[condition.parameter].kind == ParameterKind::Trigger)
                    SetValue(condition.parameter, 0);
            return Enter(transition.target, transition.seconds, transition.name);
        }
    }
}

bool Animator::IsDue(const Transition& transition) const {
    // `after` is a share: 0.8 in a state of 2 seconds is due from 1.6 on. Below 0 time doesn't
    // matter, and then a transition without conditions is never due.
    if (transition.target == AnimatorGraph::None || Share(now_) < transition.after) return false;
    if (transition.after < 0 && transition.conditions.empty()) return false;
    return std::all_of(transition.conditions.begin(), transition.conditions.end(),
                       [this](const auto& condition) { return condition.Holds(Value(condition.parameter)); });
}

void Animator::Enter(std::size_t state, float seconds, std::string_view name) {
    // On the way from A to B, a request for C leaves B. If it mixes, A stays the current state and
    // the mix begins at the pose reached so far, so nothing jumps; otherwise A is left too and C
    // is current at once.
    Note(Moment::Left, std::exchange(next_, {}));
    for (Joint& joint : joints_) joint.poseBefore = joint.pose;
    const bool isMixed = seconds > 0 && now_.state != AnimatorGraph::None;
    passage_ = {name, isMixed ? 0.f : 1.f};
    passageSeconds_ = seconds;
    passed_ = 0;
    if (isMixed)
        next_ = {state, 0};
    else
        Note(Moment::Left, std::exchange(now_, {state, 0}));
    for (const std::string& parameter : graph_->states[state].clears) SetNumber(parameter, 0);
    moments_.push_back({Moment::Entered, state, 0, passage_});
    isChanged_ = true;
}

std::vector<std::string> Animator::MissingParts() const {
    std::vector<std::string> missing;
    if (!graph_) return missing;
    for (const std::string& part : graph_->parts)
        if (!part.empty() && !Object().FindAnywhere(part)) missing.push_back(part);
    return missing;
}

void Animator::FindJoints() {
    for (const std::string& part : graph_->parts) {
        const Ref<SceneObject> object = part.empty() ? Ref(&Object()) : Object().FindAnywhere(part);
        if (!object) LogWarning(Path() + " moves \"" + part + "\", which isn't there");
        // A part that isn't there gets a joint as well, because movements name their part by its
        // index.
        joints_.push_back({AnimatedPart(object), {}, {}, {}});
    }
}

void Animator::Add(const std::vector<Movement>& movements, float time, AnimatedPart::Pose Joint::* to) {
    for (const Movement& movement : movements) {
        float share = 1;
        for (const animator::Dial& dial : movement.dials) share *= dial.At(Value(dial.parameter));
        if (share == 0) continue;
        const bool hasBeat = movement.loops && movement.seconds > 0;
        // With the beat at 7.5, a loop of 2 seconds stands at 1.5, whatever the time in the state.
        const float itsTime = hasBeat ? static_cast<float>(std::fmod(beat_, movement.seconds)) : time;
        (joints_[movement.part].*to).Add(movement, itsTime, share);
    }
}

void Animator::Show() {
    if (joints_.empty()) FindJoints();
    const Playing& playing = IsPassing() ? next_ : now_;
    const animator::State& state = graph_->states[playing.state];
    const auto time = static_cast<float>(state.loops && state.seconds > 0 ? std::fmod(playing.seconds, state.seconds)
                                                                          : playing.seconds);
    for (Joint& joint : joints_) joint.pose = {};
    Add(state.movements, time, &Joint::pose);
    for (Joint& joint : joints_) {
        // Mixes from the pose kept when the passage began; the old state isn't evaluated any more.
        if (IsPassing()) joint.pose = AnimatedPart::Pose::Between(joint.poseBefore, joint.pose, passage_.share);
        joint.whole = joint.pose;
    }
    // Goes into whole only: in pose it would be kept as poseBefore and count twice during the next
    // passage.
    Add(graph_->always, time, &Joint::whole);
    for (Joint& joint : joints_) joint.part.Show(joint.whole);
}

}  // namespace hearth
