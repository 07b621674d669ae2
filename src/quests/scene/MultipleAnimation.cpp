/*
 * Lets several quest objects act as one and plays them in turn. OnBuilt collects the steps from
 * the listed objects, and current_ picks the one that answers for place, state and marker.
 * StartAnimation plays that step and then moves on, while quest ids, instant changes and shadow
 * zones go to all steps at once.
 */
#include "quests/scene/MultipleAnimation.h"

#include "engine/base/Log.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

HEARTHFOLD_COMPONENT(MultipleAnimation);

void MultipleAnimation::OnBuilt() {
    const std::string& name = Object().Name();
    for (const Ref<SceneObject>& object : animationObjects_) {
        // Null for an empty entry as well as for an object without the interface. Both are logged
        // and left out, so an index in steps_ may differ from that in animationObjects_.
        const auto step = object ? object->Get<IQuestObjectsReference>() : nullptr;
        if (!object)
            LogError("MultipleAnimation: Empty object in animationObjects in the object " + name);
        else if (!step)
            LogError("MultipleAnimation: The passed object " + object->Name() + " in the object " + name +
                     " is not an implementation of the interface IQuestObjectsReference");
        else
            steps_.push_back(step);
    }
    if (steps_.empty()) LogError("MultipleAnimation: The object " + name + " has no world animations.");
    for (const auto& step : steps_)
        allPoints_.insert(allPoints_.end(), step->CharacterPositions().begin(), step->CharacterPositions().end());
}

void MultipleAnimation::SetQuestId(int id) {
    questId_ = id;
    for (const auto& step : steps_) step->SetQuestId(id);
}

Ref<SceneObject> MultipleAnimation::CenterObject() const {
    return Current() ? Current()->CenterObject() : nullptr;
}

bool MultipleAnimation::CustomZ() const {
    return Current() && Current()->CustomZ();
}

float MultipleAnimation::Z() const {
    return Current() ? Current()->Z() : 0;
}

float MultipleAnimation::FullAnimationDuration() const {
    // Once the last step has been played it still answers the other questions, but there is
    // nothing left to wait for.
    return Current() && !isPlayed_ ? Current()->FullAnimationDuration() : 0;
}

std::vector<Ref<IQuestObjectsReference>> MultipleAnimation::DependsOn() const {
    return Current() ? Current()->DependsOn() : std::vector<Ref<IQuestObjectsReference>>();
}

const std::vector<CharacterPoint>& MultipleAnimation::CharacterPositions() const {
    // A reference is returned, so the fallback has to be a member; without steps allPoints_ is
    // empty.
    return Current() ? Current()->CharacterPositions() : allPoints_;
}

QuestObjectState MultipleAnimation::State() const {
    return Current() ? Current()->State() : QuestObjectState::Disabled;
}

bool MultipleAnimation::TryFocusOnMarker() {
    return Current() && Current()->TryFocusOnMarker();
}

float MultipleAnimation::GetCameraDistanceFromMarker() const {
    return Current() ? Current()->GetCameraDistanceFromMarker() : 0;
}

Routine MultipleAnimation::StartAnimation(Action onComplete) {
    // With nothing left to play, the caller is still told, so that it can go on.
    if (!Current() || isPlayed_) {
        if (onComplete) onComplete();
        co_return;
    }
    co_await Current()->StartAnimation(onComplete);
    // Moved on only after the step has ended, so until then the getters speak for the one that is
    // playing. With three steps current_ goes 0, 1, 2; the third call leaves it at 2 and sets
    // isPlayed_, and a fourth only calls onComplete.
    if (current_ + 1 < steps_.size())
        ++current_;
    else
        isPlayed_ = true;
}

void MultipleAnimation::ChangeToNewStateInstant(QuestObjectState state, bool keepUncontrolled) {
    for (const auto& step : steps_) step->ChangeToNewStateInstant(state, keepUncontrolled);
}

void MultipleAnimation::ShowShadowZone(bool show) {
    for (const auto& step : steps_) step->ShowShadowZone(show);
}

// Of a thing that several steps change, the first one counts.
MultipleAnimation::ObjectStates MultipleAnimation::GetDefaultObjectsState() const {
    ObjectStates all;
    for (const auto& step : steps_)
        for (const auto& state : step->GetDefaultObjectsState())
            if (std::ranges::find(all, state.first, &ObjectStates::value_type::first) == all.end())
                all.push_back(state);
    return all;
}

}  // namespace hearth
