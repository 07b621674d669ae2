#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/AnimatedPart.h"
#include "engine/animation/AnimatorGraph.h"
#include "engine/animation/StateBehaviour.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

// Moves its object and those below it as the states of its graph say, and goes from state to state by what the game
// sets its parameters to. What it does lies on top of what layouts, tweens and code give the same properties; switched
// off, it leaves exactly that. Switched on, it begins in the first state; parameters stay as they were set.
//
// Where nothing moves any more and only a parameter can lead on, it rests: it costs nothing, its behaviours aren't
// called, and what others then write to the moved properties stays.
class Animator final : public Component {
    BOOST_DESCRIBE_CLASS(Animator, (Component), (Restart), (), (graph_, speed_, ahead_, isUnscaled_))

public:
    // A parameter that the graph doesn't have is logged, and reads as off and 0.
    bool Flag(std::string_view parameter) const { return Number(parameter) != 0; }
    void SetFlag(std::string_view parameter, bool isOn) { SetNumber(parameter, isOn); }
    float Number(std::string_view parameter) const;
    void SetNumber(std::string_view parameter, float value);
    // Nears the value like something heavy: after `seconds` two thirds of the way are done. To be called every frame.
    void NearNumber(std::string_view parameter, float value, float seconds);
    void SetTrigger(std::string_view parameter) { SetNumber(parameter, 1); }
    void ResetTrigger(std::string_view parameter) { SetNumber(parameter, 0); }

    // The state that it is in; while it goes over to another one, still the old one. Empty before it first ran.
    const std::string& State() const;
    // How much of that state has passed; in a loop it grows past 1.
    float Share() const { return now_.state == AnimatorGraph::None ? 0 : Share(now_); }
    bool HasState(std::string_view state) const { return FindState(state) != nullptr; }
    // In seconds.
    float LengthOf(std::string_view state) const;

    // Goes to this state, over `seconds` in which both are mixed. Every request leads to the state being entered, also
    // when the animator is in it or on its way there; that happens in its turn of the frame, not inside the call.
    void Play(std::string_view state, float seconds = 0);
    // As things are when this state has passed; a loop begins.
    void PlayEnd(std::string_view state);
    // From the beginning of the first state, as for an effect that is shown again.
    void Restart();

    // The way to the next state while it is on it. Whoever hears that a state was left still reads the way out of it.
    struct Passage {
        std::string_view name;  // of the transition, when it has one
        float share = 0;        // from 0 to 1
    };
    bool IsPassing() const { return next_.state != AnimatorGraph::None; }
    const Passage& CurrentPassage() const { return passage_; }

    void SetSpeed(float speed) { speed_ = speed; }
    // What the graph moves and the object doesn't have.
    std::vector<std::string> MissingParts() const;
    void SetGraph(Ref<AnimatorGraph> graph);

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class Animators;

    struct Joint {
        AnimatedPart part;
        AnimatedPart::Pose pose, poseBefore;  // by the state alone: now, and when the last passage began
        AnimatedPart::Pose whole;             // with what moves in every state
    };
    struct Playing {
        std::size_t state = AnimatorGraph::None;
        double seconds = 0;  // a loop runs for days, and a float would stand still then
    };
    struct Request {
        std::size_t state;
        float seconds;
        bool isEnd = false;
    };

    // What the behaviours of a state are told at the end of the animator's turn.
    struct Moment {
        enum What { Entered, Frame, Left } what;
        std::size_t state;
        float share;
        Passage passage;
    };

    void Run(float step);
    bool CanRest() const;
    void Ask(std::string_view state, float seconds, bool isEnd);
    void Wake();
    void Enter(std::size_t state, float seconds, std::string_view name);
    void TakeTransition();
    bool IsDue(const animator::Transition& transition) const;
    float Share(const Playing& playing) const;
    float Pace(const Playing& playing) const;
    void Note(Moment::What what, const Playing& playing);
    void TellMoments();

    void FindJoints();
    void Show();
    void Add(const std::vector<animator::Movement>& movements, float time, AnimatedPart::Pose Joint::* to);

    const animator::State* FindState(std::string_view name) const;
    std::size_t ParameterIndex(std::string_view name) const;
    void SetValue(std::size_t parameter, float value);
    float Value(std::size_t parameter) const {
        return parameters_.empty() ? graph_->parameters[parameter].value : parameters_[parameter];
    }

    Ref<AnimatorGraph> graph_;
    float speed_ = 1;
    float ahead_ = 0;  // where the movements that loop by themselves begin, so that not all wink at once
    bool isUnscaled_ = false;

    bool isRunning_ = false;
    bool isResting_ = false;
    bool isChanged_ = false;  // since its last turn, so that it needs another one
    std::vector<float> parameters_;
    std::vector<Request> requests_;
    std::vector<Moment> moments_;
    std::vector<Joint> joints_;  // one for each of the graph's parts
    double beat_ = 0;            // the time of movements that loop by themselves
    Playing now_, next_;
    Passage passage_;
    float passageSeconds_ = 0, passed_ = 0;
};

}  // namespace hearth
