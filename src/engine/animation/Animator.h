#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/AnimatorGraph.h"
#include "engine/animation/StateBehaviour.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class CanvasGroup;
class Graphic;

// Moves its object and those below it as the states of its graph say, and goes from state to state by what the game
// sets its parameters to. What it does lies on top of what layouts, tweens and code give the same properties; switched
// off, it leaves exactly that. Switched on, it begins in the first state; parameters stay as they were set.
class Animator final : public Component {
    BOOST_DESCRIBE_CLASS(Animator, (Component), (Restart), (), (graph_, speed_, isUnscaled_))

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
    // In seconds.
    float LengthOf(std::string_view state) const;

    // Goes to this state, over `seconds` in which both are mixed. Every request leads to the state being entered, also
    // when the animator is in it or on its way there; that happens in its turn of the frame, not inside the call.
    void Play(std::string_view state, float seconds = 0);
    // From the beginning of the first state, as for an effect that is shown again.
    void Restart();

    // The way to the next state while it is on it.
    struct Passage {
        std::string_view name;  // of the transition, when it has one
        float share = 0;        // from 0 to 1
    };
    bool IsPassing() const { return next_.state != AnimatorGraph::None; }
    Passage CurrentPassage() const;

    void SetSpeed(float speed) { speed_ = speed; }
    // What the graph moves and the object doesn't have.
    std::vector<std::string> MissingParts() const;
    void SetGraph(Ref<AnimatorGraph> graph);

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class Animators;

    // What the movements add to an object.
    struct Pose {
        Vector2 at, scale{1, 1};
        float rotation = 0, alpha = 1;
        Color color;
    };
    // A property of which the animator's share can be taken away again: whatever somebody else wrote since then counts
    // as the new value below it.
    template <class T>
    struct Layered {
        T below{}, shown{};
        bool isShown = false;
        T Below(const T& now) const { return isShown && now == shown ? below : now; }
    };
    struct Joint {
        Ref<SceneObject> object;
        Ref<Graphic> graphic;
        Ref<CanvasGroup> group;
        std::vector<const animator::Movement*> movements;  // by state; none where it rests
        Pose pose, poseBefore;                             // now, and when the last passage began
        Layered<Vector3> at, scale, angles;
        Layered<Color> color;
        Layered<float> alpha;
    };
    struct Playing {
        std::size_t state = AnimatorGraph::None;
        float seconds = 0;
    };
    struct Request {
        std::size_t state;
        float seconds;
    };

    // What the behaviours of a state are told at the end of the animator's turn.
    struct Moment {
        enum What { Entered, Frame, Left } what;
        std::size_t state;
        float share;
    };

    void Run(float step);
    void Enter(std::size_t state, float seconds, std::string_view name);
    void TakeTransition();
    bool IsDue(const animator::Transition& transition) const;
    float Share(const Playing& playing) const;
    void Note(Moment::What what, const Playing& playing);
    void TellMoments();

    void FindJoints();
    void Show();
    void Show(Joint& joint, const Pose& pose);

    std::size_t ParameterIndex(std::string_view name) const;

    Ref<AnimatorGraph> graph_;
    float speed_ = 1;
    bool isUnscaled_ = false;

    bool isRunning_ = false;
    std::vector<float> parameters_;
    std::vector<Request> requests_;
    std::vector<Moment> moments_;
    std::vector<Joint> joints_;
    bool hasJoints_ = false;
    Playing now_, next_;
    std::string_view passageName_;
    float passageSeconds_ = 0, passed_ = 0;
};

}  // namespace hearth
