/*
 * Stands in for the objects that a quest changes, so that quest logic can run without a real home.
 * The state decides whether the scene object is active, and it is reached either at once through
 * ChangeToNewStateInstant or through StartAnimation, which waits first and then takes the same
 * way.
 */
#pragma once

#include "engine/base/Error.h"
#include "engine/scene/Scene.h"
#include "quests/rules/IQuestObjectsReference.h"

namespace hearth {

// What a quest changes, without a home to change it in: one thing that comes.
struct FakeQuestObjects : Component, IQuestObjectsReference {
    int QuestId() const override { return id; }
    void SetQuestId(int quest) override { id = quest; }
    Ref<SceneObject> CenterObject() const override { return &Object(); }
    bool CustomZ() const override { return false; }
    float Z() const override { return 0; }
    float FullAnimationDuration() const override { return 2; }
    std::vector<Ref<IQuestObjectsReference>> DependsOn() const override { return dependsOn; }
    // No characters stand here, and asking for their places is an error rather than an empty list.
    const std::vector<CharacterPoint>& CharacterPositions() const override { throw Error("nobody"); }
    const std::vector<CharacterPoint>& AllCharacterPositions() const override { throw Error("nobody"); }
    QuestObjectState State() const override { return state; }
    void ChangeToNewStateInstant(QuestObjectState to, bool) override {
        state = to;
        Object().SetActive(to == QuestObjectState::Enabled);
    }
    Routine StartAnimation(Action onComplete) override {
        // The same 2 seconds that FullAnimationDuration promises. The state changes before
        // onComplete, so whoever is called finds the object already there.
        co_await Seconds(2);
        ChangeToNewStateInstant(QuestObjectState::Enabled, false);
        onComplete();
    }
    bool TryFocusOnMarker() override { return false; }
    float GetCameraDistanceFromMarker() const override { return 0; }
    void ShowShadowZone(bool) override {}
    ObjectStates GetDefaultObjectsState() const override { return {{&Object(), Object().IsSelfActive()}}; }

    int id = 0;
    // Filled by a test when one repair builds on another, as the porch does on the gate.
    std::vector<Ref<IQuestObjectsReference>> dependsOn;
    QuestObjectState state{};
};

}  // namespace hearth
