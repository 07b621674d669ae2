/*
 * Finds animator graphs by name, and states, parameters and the truth of conditions within them.
 * AnimatorGraphs lists the files when it is made, reads a graph when it is first asked for and
 * keeps it from then on; callers get a Ref to it. Read puts a graph in from text instead of a
 * file.
 */
#include "engine/animation/AnimatorGraph.h"

#include "engine/animation/AnimatorReader.h"
#include "engine/base/ContentFolder.h"
#include "engine/base/Log.h"
#include "engine/content/ContentCheck.h"
#include "engine/content/ValueReader.h"
#include "engine/frame/Engine.h"

namespace hearth {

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

// Reads every animator file only for the mistakes that turn up; the graphs themselves are dropped.
static const ContentCheck checksAnimators([](Mistakes& mistakes) {
    for (const auto& [name, path] : ContentFiles("animators", ".xml")) ReadAnimator(XmlFile::Load(path, mistakes));
});

bool animator::Condition::Holds(float now) const {
    switch (test) {
        case Test::Is:
            return now == value;
        case Test::IsNot:
            return now != value;
        case Test::Above:
            return now > value;
        // What is left is the test for less; like Above it is strict, so 3 against 3 meets
        // neither.
        default:
            return now < value;
    }
}

AnimatorGraphs::AnimatorGraphs() : files_(ContentFiles("animators", ".xml")) {}

AnimatorGraphs& AnimatorGraphs::Get() {
    return Engine::Part<AnimatorGraphs>();
}

bool AnimatorGraphs::Has(std::string_view name) const {
    return files_.contains(name) || graphs_.contains(name);
}

Ref<AnimatorGraph> AnimatorGraphs::Find(std::string_view name) {
    if (name.empty()) return nullptr;
    // The entry is made before reading, so a name without a file is warned about once and gives
    // null from then on, until Read fills it.
    const auto [place, isFirst] = graphs_.try_emplace(std::string(name));
    if (isFirst) {
        Mistakes mistakes;
        if (const auto file = files_.find(name); file != files_.end())
            place->second = ReadAnimator(XmlFile::Load(file->second, mistakes));
        else
            LogWarning("there is no animator " + Quoted(name));
        mistakes.Log();
    }
    return place->second.get();
}

Ref<AnimatorGraph> AnimatorGraphs::Read(const std::string& name, std::string xml, Mistakes& mistakes) {
    // Replaces a graph already held under this name.
    return (graphs_[name] = ReadAnimator(XmlFile(name + ".xml", std::move(xml), mistakes))).get();
}

}  // namespace hearth
