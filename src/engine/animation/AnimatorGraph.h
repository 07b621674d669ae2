#pragma once

#include <algorithm>
#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Color.h"
#include "engine/base/Ref.h"
#include "engine/base/Vector.h"
#include "engine/frame/Ease.h"
#include "engine/record/Record.h"

namespace hearth {

// What an Animator goes through, as content/animators/NAME.xml describes it (docs/animators.md).
namespace animator {

// A value over time, written "0:1 0.2:1.3 0.6:1".
template <class T>
struct Track {
    struct Key {
        float time;
        T value;
    };
    std::vector<Key> keys;  // by rising time

    // `calm` before the first key is set; without keys always.
    T At(float time, const Ease& ease, T calm) const {
        if (keys.empty()) return calm;
        const auto next = std::find_if(keys.begin(), keys.end(), [time](const Key& key) { return key.time > time; });
        if (next == keys.begin()) return next->value;
        const Key& last = *(next - 1);
        if (next == keys.end()) return last.value;
        return Lerp(last.value, next->value, ease((time - last.time) / (next->time - last.time)));
    }
};

// How much of something counts, by a parameter: "Speed 0.1:0 3.5:1 9:0", or "Side" for as much as the parameter says.
struct Dial {
    std::string name;
    Track<float> share;  // by the parameter's value instead of the time

    std::size_t parameter = 0;  // worked out from its name

    bool IsNone() const { return name.empty(); }
    float At(float value) const { return share.keys.empty() ? value : share.At(value, EaseKind::Linear, 1); }
};

// How one object moves in a state. Everything counts from how it stands without the animator: places and turns are
// added, scales, alphas and colours multiplied.
struct Movement {
    std::string of;      // its name or path, at any depth below the animator's object; none: that object itself
    Dial with;           // how much of it counts; none: all of it
    bool loops = false;  // again and again, in a beat of its own
    Ease ease = EaseKind::InOutSine;
    Track<Vector2> at, scale;
    Track<float> rotation, alpha;
    Track<Color> color;

    std::size_t part = 0;     // worked out: which of the graph's parts it moves,
    float seconds = 0;        // its last key,
    std::vector<Dial> dials;  // and `with` of all elements around it
};
BOOST_DESCRIBE_STRUCT(Movement, (), (of, with, loops, ease, at, scale, rotation, alpha, color))

enum class ParameterKind { Flag, Trigger, Number };
BOOST_DESCRIBE_ENUM(ParameterKind, Flag, Trigger, Number)

// What game code sets and transitions ask for. A trigger is a flag that the transition which it causes takes back.
struct Parameter {
    std::string name;
    ParameterKind kind = ParameterKind::Flag;
    float value = 0;
};
BOOST_DESCRIBE_STRUCT(Parameter, (), (name, kind, value))

// "Jump", "not Jump", "State is 5", "State is not 0", "Speed above 0.1", "Speed below 3".
struct Condition {
    enum class Test { Is, IsNot, Above, Below };

    std::size_t parameter = 0;
    Test test = Test::IsNot;
    float value = 0;

    bool Holds(float now) const;
};

struct Transition {
    std::string name;
    std::string to;
    std::string when;   // conditions, joined by "and"
    float after = -1;   // share of the state's length that must have passed
    float seconds = 0;  // for which both states are mixed

    std::size_t target = 0;  // worked out from `to` and `when`
    std::vector<Condition> conditions;
};
BOOST_DESCRIBE_STRUCT(Transition, (), (name, to, when, after, seconds))

struct State {
    std::string name;
    float seconds = 0;  // its length; 0: until its last key
    bool loops = false;
    float speed = 1;
    Dial pace;                        // the same by a parameter
    std::vector<std::string> clears;  // parameters that are set back when it is entered

    bool isEndless = false;  // worked out: something in it goes on after its length
    std::vector<Movement> movements;
    std::vector<Transition> transitions;
};
BOOST_DESCRIBE_STRUCT(State, (), (name, seconds, loops, speed, pace, clears))

}  // namespace animator

// States and what leads from one to the next.
class AnimatorGraph : public Tracked {
public:
    static constexpr std::size_t None = ~std::size_t(0);

    AnimatorGraph() = default;

    std::vector<animator::Parameter> parameters;
    std::vector<animator::State> states;     // it begins in the first
    std::vector<animator::Movement> always;  // in every state
    std::vector<animator::Transition> fromAnywhere;
    std::vector<std::string> parts;  // all that is moved, as `of` says it

    std::size_t FindState(std::string_view name) const;
    std::size_t FindParameter(std::string_view name) const;
};

class Mistakes;

// All graphs of content/animators, by the names of their files.
class AnimatorGraphs {
public:
    AnimatorGraphs();
    static AnimatorGraphs& Get();

    // None, and one log line, when there is no such file. Mistakes in it are logged, and the rest of it stands.
    Ref<AnimatorGraph> Find(std::string_view name);
    bool Has(std::string_view name) const;
    // Reads a graph from a text, in place of the file of that name if there is one.
    Ref<AnimatorGraph> Read(const std::string& name, std::string xml, Mistakes& mistakes);

private:
    std::map<std::string, std::filesystem::path, std::less<>> files_;
    std::map<std::string, std::unique_ptr<AnimatorGraph>, std::less<>> graphs_;
};

}  // namespace hearth
