/*
 * Turns the XML of one animator into an AnimatorGraph, with names resolved to indexes.
 * ReadAnimator hands the file to a GraphReader, which fills the graph in passes: what `like` takes
 * over, then Parameters and States by name, then the movements and transitions, and last what
 * depends on the whole graph. Attributes go through the record types registered here, whose Track
 * and Dial values are parsed by the two DataTypeFor classes. Mistakes are reported to the file,
 * and reading goes on.
 */
#include "engine/animation/AnimatorReader.h"

#include "engine/animation/AnimatorGraph.h"
#include "engine/base/Text.h"
#include "engine/content/ValueReader.h"

namespace hearth {

namespace animator {

// A single number stands for both directions.
static bool ReadKey(std::string_view text, Vector2& value) {
    const std::optional<float> both = ParseFloat(text);
    if (both) value = {*both, *both};
    return both || ReadValue(text, value);
}
static bool ReadKey(std::string_view text, float& value) {
    const std::optional<float> number = ParseFloat(text);
    value = number.value_or(0);
    return number.has_value();
}
static bool ReadKey(std::string_view text, Color& value) {
    return ReadValue(text, value);
}

// Collects the keys in a list of its own and moves it over at the end, so a text with a mistake
// leaves the track as it was.
template <class T>
static bool ReadTrack(std::string_view text, Track<T>& track) {
    std::vector<typename Track<T>::Key> keys;
    for (const std::string_view word : Split(Trim(text), ' ')) {
        const std::size_t colon = word.find(':');
        const std::optional<float> time = ParseFloat(word.substr(0, colon));
        T value;
        if (colon == word.npos || !time || !ReadKey(word.substr(colon + 1), value)) return false;
        // Times must rise strictly, so "0:1 0:2" is refused: Track::At divides by the distance
        // between two neighbouring keys, which must not be 0.
        if (!keys.empty() && *time <= keys.back().time) return false;
        keys.push_back({*time, value});
    }
    track.keys = std::move(keys);
    return true;
}

static float LengthOf(const Movement& movement) {
    float length = 0;
    const auto take = [&](const auto& track) {
        if (!track.keys.empty()) length = std::max(length, track.keys.back().time);
    };
    take(movement.at), take(movement.scale), take(movement.rotation), take(movement.alpha), take(movement.color);
    return length;
}

}  // namespace animator

template <class T>
class DataTypeFor<animator::Track<T>> final : public WrittenType {
public:
    DataTypeFor() : WrittenType(typeid(animator::Track<T>), "values by their seconds like 0:1 0.2:1.3 0.6:1") {}
    bool Read(std::string_view text, void* value) const override {
        return ReadTrack(text, *static_cast<animator::Track<T>*>(value));
    }
};

// "Speed 0:0 3.5:1" is cut at its first space into the name "Speed" and a track, whose leading
// space ReadTrack trims. "Side" has no space and keeps an empty share, which makes Dial::At return
// the parameter's own value.
template <>
class DataTypeFor<animator::Dial> final : public WrittenType {
public:
    DataTypeFor() : WrittenType(typeid(animator::Dial), "a Parameter, or one with shares like Speed 0:0 3.5:1") {}
    bool Read(std::string_view text, void* value) const override {
        animator::Dial dial;
        const std::size_t space = text.find(' ');
        dial.name = text.substr(0, space);
        if (dial.name.empty() || (space != text.npos && !ReadTrack(text.substr(space), dial.share))) return false;
        *static_cast<animator::Dial*>(value) = std::move(dial);
        return true;
    }
};

// Three of these types are described without their worked out fields, such as `target` or
// `movements`; GraphReader fills those itself.
IMPLEMENT_RECORD_IN_PART(animator::Movement)
IMPLEMENT_RECORD(animator::Parameter)
IMPLEMENT_RECORD_IN_PART(animator::Transition)
IMPLEMENT_RECORD_IN_PART(animator::State)

namespace {

using animator::Dial;
using animator::Movement;

class GraphReader {
public:
    GraphReader(const XmlFile& file, AnimatorGraph& graph) : file_(file), values_(file), graph_(graph) {}

    // The order matters: `like` comes before the file's own elements, which replace or extend what
    // was taken over. IsEndless comes last because it also looks at `always` and `fromAnywhere`,
    // which may be filled by elements below a State.
    void Read() {
        const pugi::xml_node root = file_.Root();
        if (const pugi::xml_attribute like = root.attribute("like")) TakeOver(like);
        // The names come first: what stands above may refer to what stands below.
        for (const pugi::xml_node element : root.children("Parameter")) Read(graph_.parameters, element);
        for (const pugi::xml_node element : root.children("State")) Read(graph_.states, element);
        Each(root, [&](pugi::xml_node element, std::string_view name) {
            if (name == "State")
                ReadInside(element, graph_.states[graph_.FindState(element.attribute("name").value())]);
            else if (name == "Transition")
                ReadTransition(element, graph_.fromAnywhere);
            else
                return name == "Parameter" || ReadMoves(element, name, {}, graph_.always);
            return true;
        });
        if (graph_.states.empty()) file_.Report(root, "an animator needs a State");
        for (animator::State& state : graph_.states) state.isEndless = IsEndless(state);
    }

private:
    // All five lists are taken together, because movements, conditions and transitions hold
    // indexes into parts, parameters and states. They are copies, so what this file changes does
    // not reach the other graph.
    void TakeOver(pugi::xml_attribute like) {
        const Ref<AnimatorGraph> other = AnimatorGraphs::Get().Find(like.value());
        if (!other) return file_.Report(file_.Root(), like, "there is no animator " + Quoted(like.value()));
        graph_.parameters = other->parameters;
        graph_.states = other->states;
        graph_.always = other->always;
        graph_.fromAnywhere = other->fromAnywhere;
        graph_.parts = other->parts;
    }

    // In place of one with that name, if there is one.
    template <class Record>
    void Read(std::vector<Record>& list, pugi::xml_node element) {
        const std::string_view name = element.attribute("name").value();
        const auto same = std::find_if(list.begin(), list.end(), [&](const Record& each) { return each.name == name; });
        // A record of that name is overwritten at its place, so indexes taken over through `like`
        // still fit. Clearing it also drops the old movements and transitions of a State: it is
        // replaced as a whole, not merged.
        Record& record = same == list.end() ? list.emplace_back() : *same;
        record = {};
        record.name = name;
        values_.ReadAttributes(RecordTypeOf<Record>(), &record, element);
    }

    // `take` returns false for an element it does not know; that is reported, and the next one
    // follows. Texts and comments between elements are passed over.
    template <class Take>
    void Each(pugi::xml_node parent, Take take) {
        for (const pugi::xml_node element : parent.children())
            if (element.type() == pugi::node_element && !take(element, element.name()))
                file_.Report(element, Quoted(element.name()) + " means nothing here");
    }

    void ReadInside(pugi::xml_node element, animator::State& state) {
        Resolve(state.pace, element, "pace");
        Each(element, [&](pugi::xml_node child, std::string_view name) {
            if (name != "Transition") return ReadMoves(child, name, {}, state.movements);
            ReadTransition(child, state.transitions);
            return true;
        });
        // Without a length of its own the state lasts as long as its longest movement: last keys
        // at 0.6 and 1.2 give 1.2. Movements from `always` do not count.
        if (state.seconds <= 0)
            for (const Movement& movement : state.movements) state.seconds = std::max(state.seconds, movement.seconds);
    }

    // What `Moves` says counts for all that are in it.
    bool ReadMoves(pugi::xml_node element, std::string_view name, const Movement& around, std::vector<Movement>& all) {
        if (name != "Move" && name != "Moves") return false;
        // Starts as a copy of the surrounding Moves, so attributes not given here keep its values.
        // Only `with` is cleared, as it adds up instead: a Move with "Side" inside a Moves with
        // "Speed" gets both in `dials`.
        Movement movement = around;
        movement.with = {};
        values_.ReadAttributes(RecordTypeOf<Movement>(), &movement, element);
        if (Resolve(movement.with, element, "with")) movement.dials.push_back(movement.with);
        if (name == "Moves") {
            Each(element, [&](pugi::xml_node child, std::string_view childName) {
                return ReadMoves(child, childName, movement, all);
            });
            return true;
        }
        // Movements with the same `of` share one entry: "Arm", "Leg", "Arm" give the parts 0, 1, 0
        // in a new graph. Entries are only appended, so earlier indexes stay right.
        auto part = std::find(graph_.parts.begin(), graph_.parts.end(), movement.of);
        if (part == graph_.parts.end()) part = graph_.parts.insert(part, movement.of);
        movement.part = static_cast<std::size_t>(part - graph_.parts.begin());
        movement.seconds = LengthOf(movement);
        all.push_back(std::move(movement));
        return true;
    }

    // True when the dial names a known parameter. An unknown one is reported and the dial emptied,
    // so it then counts as none given.
    bool Resolve(Dial& dial, pugi::xml_node element, const char* attribute) {
        if (dial.IsNone()) return false;
        dial.parameter = graph_.FindParameter(dial.name);
        if (dial.parameter != AnimatorGraph::None) return true;
        file_.Report(element, element.attribute(attribute), "there is no Parameter " + Quoted(dial.name));
        dial = {};
        return false;
    }

    bool IsEndless(const animator::State& state) const {
        // A looping movement whose last key is at 0 has nothing to repeat. A transition with
        // `after` 1.5 needs the state to run on for one and a half lengths.
        const auto goesOn = [](const Movement& movement) { return movement.loops && movement.seconds > 0; };
        const auto comesLater = [](const animator::Transition& transition) { return transition.after > 1; };
        return state.loops || std::any_of(state.movements.begin(), state.movements.end(), goesOn) ||
               std::any_of(graph_.always.begin(), graph_.always.end(), goesOn) ||
               std::any_of(state.transitions.begin(), state.transitions.end(), comesLater) ||
               std::any_of(graph_.fromAnywhere.begin(), graph_.fromAnywhere.end(), comesLater);
    }

    void ReadTransition(pugi::xml_node element, std::vector<animator::Transition>& all) {
        animator::Transition& transition = all.emplace_back();
        values_.ReadAttributes(RecordTypeOf<animator::Transition>(), &transition, element);
        transition.target = graph_.FindState(transition.to);
        if (transition.target == AnimatorGraph::None)
            file_.Report(element, element.attribute("to"), "there is no State " + Quoted(transition.to));
        if (transition.when.empty()) return;
        // "Jump and Speed above 0.1" has its first " and " at 4, so "Jump" is read, and the rest
        // starts 5 characters on, at 9.
        for (std::string_view rest = transition.when; !rest.empty();) {
            const std::size_t end = rest.find(" and ");
            if (!ReadCondition(Trim(rest.substr(0, end)), transition.conditions))
                file_.Report(element, element.attribute("when"),
                             Quoted(rest.substr(0, end)) +
                                 " is no condition like \"Jump\", \"not Jump\", \"State is 5\" or " +
                                 "\"Speed above 0.1\" with a Parameter of that name");
            rest = end == rest.npos ? "" : rest.substr(end + 5);
        }
    }

    // A bare name keeps the defaults, IsNot 0, and the prefix "not " turns that into Is 0. The
    // prefix excludes a comparison: "not Speed above 3" is refused.
    bool ReadCondition(std::string_view text, std::vector<animator::Condition>& conditions) const {
        using Test = animator::Condition::Test;
        animator::Condition condition;
        if (text.starts_with("not ")) {
            condition.test = Test::Is;  // 0
            text.remove_prefix(4);
        }
        // " is not " is tried first, since " is " occurs in "State is not 0" too and would leave
        // "not 0", which is no number.
        static constexpr std::pair<std::string_view, Test> words[] = {
            {" is not ", Test::IsNot}, {" is ", Test::Is}, {" above ", Test::Above}, {" below ", Test::Below}};
        for (const auto& [word, test] : words) {
            const std::size_t place = text.find(word);
            if (place == text.npos) continue;
            const std::optional<float> value = ParseFloat(text.substr(place + word.size()));
            if (!value || condition.test == Test::Is) return false;
            condition.test = test;
            condition.value = *value;
            text = text.substr(0, place);
            break;
        }
        condition.parameter = graph_.FindParameter(text);
        if (condition.parameter == AnimatorGraph::None) return false;
        conditions.push_back(condition);
        return true;
    }

    const XmlFile& file_;
    ValueReader values_;
    AnimatorGraph& graph_;
};

}  // namespace

// Never null: without a root element the graph stays empty, without even a State.
std::unique_ptr<AnimatorGraph> ReadAnimator(const XmlFile& file) {
    auto graph = std::make_unique<AnimatorGraph>();
    if (file.Root()) GraphReader(file, *graph).Read();
    return graph;
}

}  // namespace hearth
