#include "engine/animation/AnimatorGraph.h"

#include "engine/base/ContentFolder.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/content/ContentCheck.h"
#include "engine/content/ValueReader.h"
#include "engine/frame/Engine.h"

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

template <class T>
static bool ReadTrack(std::string_view text, Track<T>& track) {
    std::vector<typename Track<T>::Key> keys;
    for (const std::string_view word : Split(Trim(text), ' ')) {
        const std::size_t colon = word.find(':');
        const std::optional<float> time = ParseFloat(word.substr(0, colon));
        T value;
        if (colon == word.npos || !time || !ReadKey(word.substr(colon + 1), value)) return false;
        if (!keys.empty() && *time <= keys.back().time) return false;
        keys.push_back({*time, value});
    }
    track.keys = std::move(keys);
    return true;
}

float Movement::Length() const {
    float length = 0;
    const auto take = [&](const auto& track) {
        if (!track.keys.empty()) length = std::max(length, track.keys.back().time);
    };
    take(at), take(scale), take(rotation), take(alpha), take(color);
    return length;
}

bool Condition::Holds(float now) const {
    switch (test) {
        case Test::Is:
            return now == value;
        case Test::IsNot:
            return now != value;
        case Test::Above:
            return now > value;
        default:
            return now < value;
    }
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

IMPLEMENT_RECORD(animator::Movement)
IMPLEMENT_RECORD(animator::Parameter)
IMPLEMENT_RECORD(animator::Transition)
IMPLEMENT_RECORD(animator::State)

std::size_t AnimatorGraph::FindState(std::string_view name) const {
    const auto found =
        std::find_if(states.begin(), states.end(), [&](const auto& state) { return state.name == name; });
    return found == states.end() ? None : static_cast<std::size_t>(found - states.begin());
}

std::size_t AnimatorGraph::FindParameter(std::string_view name) const {
    const auto found = std::find_if(parameters.begin(), parameters.end(),
                                    [&](const auto& parameter) { return parameter.name == name; });
    return found == parameters.end() ? None : static_cast<std::size_t>(found - parameters.begin());
}

namespace {

class GraphReader {
public:
    GraphReader(const XmlFile& file, AnimatorGraph& graph) : file_(file), values_(file), graph_(graph) {}

    void Read() {
        Each(file_.Root(), [&](pugi::xml_node element, std::string_view name) {
            if (name == "Parameter")
                Add(graph_.parameters, element);
            else if (name == "State")
                ReadState(element);
            else if (name == "Transition")
                Add(graph_.fromAnywhere, element);
            else
                return false;
            return true;
        });
        if (graph_.states.empty()) file_.Report(file_.Root(), "an animator needs a State");

        // Now that all states and parameters are known.
        std::size_t state = 0, anywhere = 0;
        for (const pugi::xml_node element : file_.Root().children()) {
            if (element.name() == std::string_view("Transition")) Resolve(graph_.fromAnywhere[anywhere++], element);
            if (element.name() != std::string_view("State")) continue;
            std::size_t transition = 0;
            for (const pugi::xml_node child : element.children("Transition"))
                Resolve(graph_.states[state].transitions[transition++], child);
            ++state;
        }
    }

private:
    template <class Record>
    Record& Add(std::vector<Record>& list, pugi::xml_node element) {
        values_.ReadAttributes(RecordTypeOf<Record>(), &list.emplace_back(), element);
        return list.back();
    }

    template <class Take>
    void Each(pugi::xml_node parent, Take take) {
        for (const pugi::xml_node element : parent.children())
            if (element.type() == pugi::node_element && !take(element, element.name()))
                file_.Report(element, Quoted(element.name()) + " means nothing here");
    }

    void ReadState(pugi::xml_node element) {
        animator::State& state = Add(graph_.states, element);
        Each(element, [&](pugi::xml_node child, std::string_view name) {
            if (name == "Move")
                Add(state.movements, child);
            else if (name == "Transition")
                Add(state.transitions, child);
            else
                return false;
            return true;
        });
        if (state.seconds <= 0)
            for (const animator::Movement& movement : state.movements)
                state.seconds = std::max(state.seconds, movement.Length());
    }

    void Resolve(animator::Transition& transition, pugi::xml_node element) {
        transition.target = graph_.FindState(transition.to);
        if (transition.target == AnimatorGraph::None)
            file_.Report(element, element.attribute("to"), "there is no State " + Quoted(transition.to));
        if (transition.when.empty()) return;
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

    bool ReadCondition(std::string_view text, std::vector<animator::Condition>& conditions) const {
        using Test = animator::Condition::Test;
        animator::Condition condition;
        if (text.starts_with("not ")) {
            condition.test = Test::Is;  // 0
            text.remove_prefix(4);
        }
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

std::unique_ptr<AnimatorGraph> ReadGraph(const XmlFile& file) {
    auto graph = std::make_unique<AnimatorGraph>();
    if (file.Root()) GraphReader(file, *graph).Read();
    return graph;
}

const ContentCheck checksAnimators([](Mistakes& mistakes) {
    for (const auto& [name, path] : ContentFiles("animators", ".xml")) ReadGraph(XmlFile::Load(path, mistakes));
});

}  // namespace

AnimatorGraphs::AnimatorGraphs() : files_(ContentFiles("animators", ".xml")) {}

AnimatorGraphs& AnimatorGraphs::Get() {
    return Engine::Part<AnimatorGraphs>();
}

Ref<AnimatorGraph> AnimatorGraphs::Find(std::string_view name) {
    if (name.empty()) return nullptr;
    const auto [place, isFirst] = graphs_.try_emplace(std::string(name));
    if (isFirst) {
        Mistakes mistakes;
        if (const auto file = files_.find(name); file != files_.end())
            place->second = ReadGraph(XmlFile::Load(file->second, mistakes));
        else
            LogWarning("there is no animator " + Quoted(name));
        mistakes.Log();
    }
    return place->second.get();
}

Ref<AnimatorGraph> AnimatorGraphs::Read(const std::string& name, std::string xml, Mistakes& mistakes) {
    return (graphs_[name] = ReadGraph(XmlFile(name + ".xml", std::move(xml), mistakes))).get();
}

}  // namespace hearth
