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
#include "engine/scene/Transform.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"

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
        for (Ref<Animator>& running : running_)
            if (running == Ref(&animator)) running = nullptr;
    }

private:
    void RunAll() {
        std::erase_if(running_, [](const Ref<Animator>& animator) { return !animator; });
        for (std::size_t i = 0, count = running_.size(); i < count; ++i) {
            const Ref<Animator> animator = running_[i];  // a state's behaviour may switch any of them off, or others on
            if (!animator) continue;
            const double step = animator->isUnscaled_ ? Clock::Get().UnscaledStep() : Clock::Get().Step();
            Guard([&] { animator->Run(static_cast<float>(step)); }, [&] { return animator->Path(); });
        }
    }

    std::vector<Ref<Animator>> running_;
};

void Animator::OnEnabled() {
    isRunning_ = true;
    if (graph_ && !graph_->states.empty())
        requests_.insert(requests_.begin(), {0, 0});  // before what was asked meanwhile
    Engine::Part<Animators>().Add(*this);
}

void Animator::OnDisabled() {
    isRunning_ = false;
    Engine::Part<Animators>().Remove(*this);
    for (Joint& joint : joints_) Show(joint, {});
    joints_.clear();
    hasJoints_ = false;
    now_ = next_ = {};
    for (std::size_t i = 0; i < parameters_.size(); ++i)
        if (graph_ && graph_->parameters[i].kind == ParameterKind::Trigger) parameters_[i] = 0;
}

void Animator::SetGraph(Ref<AnimatorGraph> graph) {
    const bool wasRunning = isRunning_;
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
    if (index == AnimatorGraph::None) return 0;
    return parameters_.empty() ? graph_->parameters[index].value : parameters_[index];
}

void Animator::SetNumber(std::string_view parameter, float value) {
    const std::size_t index = ParameterIndex(parameter);
    if (index == AnimatorGraph::None) return;
    if (parameters_.empty())
        for (const animator::Parameter& each : graph_->parameters) parameters_.push_back(each.value);
    parameters_[index] = value;
}

void Animator::NearNumber(std::string_view parameter, float value, float seconds) {
    const float now = Number(parameter);
    const float share = seconds <= 0 ? 1 : 1 - std::exp(-static_cast<float>(Clock::Get().Step()) / seconds);
    SetNumber(parameter, now + (value - now) * share);
}

const std::string& Animator::State() const {
    static const std::string none;
    return now_.state == AnimatorGraph::None || !graph_ ? none : graph_->states[now_.state].name;
}

float Animator::LengthOf(std::string_view state) const {
    const std::size_t index = graph_ ? graph_->FindState(state) : AnimatorGraph::None;
    return index == AnimatorGraph::None ? 0 : graph_->states[index].seconds;
}

void Animator::Play(std::string_view state, float seconds) {
    const std::size_t index = graph_ ? graph_->FindState(state) : AnimatorGraph::None;
    if (index == AnimatorGraph::None)
        LogWarning(Path() + " has no state \"" + std::string(state) + '"');
    else
        requests_.push_back({index, seconds});
}

void Animator::Restart() {
    if (graph_ && !graph_->states.empty()) requests_.push_back({0, 0});
}

Animator::Passage Animator::CurrentPassage() const {
    return IsPassing() ? Passage{passageName_, passed_ / passageSeconds_} : Passage{};
}

float Animator::Share(const Playing& playing) const {
    const float length = graph_->states[playing.state].seconds;
    return length > 0 ? playing.seconds / length : 1;
}

void Animator::Note(Moment::What what, const Playing& playing) {
    if (playing.state != AnimatorGraph::None) moments_.push_back({what, playing.state, Share(playing)});
}

void Animator::Run(float step) {
    if (!graph_ || graph_->states.empty()) return;
    step *= speed_;
    for (Playing* playing : {&now_, &next_})
        if (playing->state != AnimatorGraph::None) playing->seconds += step * graph_->states[playing->state].speed;
    if (IsPassing()) {
        passed_ += step;
        if (passed_ >= passageSeconds_) Note(Moment::Left, std::exchange(now_, std::exchange(next_, {})));
    }
    for (const Request& request : std::exchange(requests_, {})) Enter(request.state, request.seconds, {});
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
        for (std::size_t i = 0; self && isRunning_ && graph_ == graph && i < Object().Components().size(); ++i) {
            auto* behaviour = dynamic_cast<StateBehaviour*>(Object().Components()[i].get());
            if (!behaviour || !behaviour->IsEnabled()) continue;
            if (!behaviour->OfState().empty() && behaviour->OfState() != graph->states[moment.state].name) continue;
            const auto tell = [&] {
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
    for (const auto* transitions : {&graph_->states[now_.state].transitions, &graph_->fromAnywhere}) {
        for (const Transition& transition : *transitions) {
            if (!IsDue(transition)) continue;
            for (const animator::Condition& condition : transition.conditions)
                if (graph_->parameters[condition.parameter].kind == ParameterKind::Trigger)
                    parameters_[condition.parameter] = 0;
            return Enter(transition.target, transition.seconds, transition.name);
        }
    }
}

bool Animator::IsDue(const Transition& transition) const {
    if (transition.target == AnimatorGraph::None || Share(now_) < transition.after) return false;
    if (transition.after < 0 && transition.conditions.empty()) return false;
    return std::all_of(transition.conditions.begin(), transition.conditions.end(), [this](const auto& condition) {
        const std::size_t i = condition.parameter;
        return condition.Holds(parameters_.empty() ? graph_->parameters[i].value : parameters_[i]);
    });
}

void Animator::Enter(std::size_t state, float seconds, std::string_view name) {
    Note(Moment::Left, std::exchange(next_, {}));
    for (Joint& joint : joints_) joint.poseBefore = joint.pose;
    passageName_ = name;
    passageSeconds_ = seconds;
    passed_ = 0;
    if (seconds > 0 && now_.state != AnimatorGraph::None)
        next_ = {state, 0};
    else
        Note(Moment::Left, std::exchange(now_, {state, 0}));
    for (const std::string& parameter : graph_->states[state].clears) SetNumber(parameter, 0);
    moments_.push_back({Moment::Entered, state, 0});
}

std::vector<std::string> Animator::MissingParts() const {
    std::vector<std::string> missing;
    if (!graph_) return missing;
    for (const animator::State& state : graph_->states)
        for (const Movement& movement : state.movements)
            if (!movement.of.empty() && !Object().Find(movement.of)) missing.push_back(movement.of);
    return missing;
}

void Animator::FindJoints() {
    for (std::size_t state = 0; state < graph_->states.size(); ++state) {
        for (const Movement& movement : graph_->states[state].movements) {
            const Ref<SceneObject> object = movement.of.empty() ? Ref(&Object()) : Object().Find(movement.of);
            if (!object) {
                LogWarning(Path() + " moves \"" + movement.of + "\", which isn't there");
                continue;
            }
            auto joint =
                std::find_if(joints_.begin(), joints_.end(), [&](const Joint& j) { return j.object == object; });
            if (joint == joints_.end()) {
                joint = joints_.emplace(joint);
                joint->object = object;
                joint->graphic = object->Get<Graphic>();
                joint->group = object->Get<CanvasGroup>();
                joint->movements.resize(graph_->states.size());
            }
            joint->movements[state] = &movement;
        }
    }
}

void Animator::Show() {
    if (!std::exchange(hasJoints_, true)) FindJoints();
    const Playing& playing = IsPassing() ? next_ : now_;
    const animator::State& state = graph_->states[playing.state];
    const float time = state.loops && state.seconds > 0 ? std::fmod(playing.seconds, state.seconds) : playing.seconds;
    const float share = IsPassing() ? passed_ / passageSeconds_ : 1;
    for (Joint& joint : joints_) {
        if (!joint.object) continue;
        joint.pose = {};
        if (const Movement* movement = joint.movements[playing.state])
            joint.pose = {movement->at.At(time, movement->ease, {}), movement->scale.At(time, movement->ease, {1, 1}),
                          movement->rotation.At(time, movement->ease, 0), movement->alpha.At(time, movement->ease, 1),
                          movement->color.At(time, movement->ease, White)};
        if (share < 1) {
            const Pose& from = joint.poseBefore;
            const Pose& to = joint.pose;
            joint.pose = {Lerp(from.at, to.at, share), Lerp(from.scale, to.scale, share),
                          Lerp(from.rotation, to.rotation, share), Lerp(from.alpha, to.alpha, share),
                          Lerp(from.color, to.color, share)};
        }
        Show(joint, joint.pose);
    }
}

void Animator::Show(Joint& joint, const Pose& pose) {
    if (!joint.object) return;
    const auto layer = [](auto& layered, bool isCalm, const auto& now, const auto& add, const auto& write) {
        const auto below = layered.Below(now);
        if (!isCalm)
            layered.shown = add(below);
        else if (layered.isShown)
            layered.shown = below;
        else
            return;
        layered.below = below;
        layered.isShown = !isCalm;
        write(layered.shown);
    };
    Transform& place = joint.object->GetTransform();
    layer(
        joint.at, pose.at == Vector2(), place.StoredPosition(), [&](Vector3 below) { return below + Vector3(pose.at); },
        [&](Vector3 at) { place.SetStoredPosition(at); });
    layer(
        joint.scale, pose.scale == Vector2{1, 1}, place.LocalScale(),
        [&](Vector3 below) { return below * Vector3(pose.scale, 1); },
        [&](Vector3 scale) { place.SetLocalScale(scale); });
    layer(
        joint.angles, pose.rotation == 0, place.LocalAngles(),
        [&](Vector3 below) { return below + Vector3(0, 0, pose.rotation); },
        [&](Vector3 angles) { place.SetLocalAngles(angles); });
    Color color = pose.color;
    if (joint.group)
        layer(
            joint.alpha, pose.alpha == 1, joint.group->Alpha(), [&](float below) { return below * pose.alpha; },
            [&](float alpha) { joint.group->SetAlpha(alpha); });
    else
        color.a *= pose.alpha;
    if (joint.graphic)
        layer(
            joint.color, color == White, joint.graphic->GetColor(), [&](Color below) { return below * color; },
            [&](Color shown) { joint.graphic->SetColor(shown); });
}

}  // namespace hearth
