#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "quests/rules/CharacterPoint.h"
#include "quests/rules/IQuestObjectsReference.h"

namespace hearth {

// A quest that changes the home in several steps, as a fire that is laid, lit and gets its kettle. Each StartAnimation
// plays the next one. The steps are the quest objects of other objects, usually below this one.
class MultipleAnimation final : public Component, public IQuestObjectsReference {
    BOOST_DESCRIBE_CLASS(MultipleAnimation, (Component), (), (), (animationObjects_))

public:
    int QuestId() const override { return questId_; }
    void SetQuestId(int id) override;

    // These speak for the step that comes next, or for the last one.
    Ref<SceneObject> CenterObject() const override;
    bool CustomZ() const override;
    float Z() const override;
    float FullAnimationDuration() const override;
    std::vector<Ref<IQuestObjectsReference>> DependsOn() const override;
    const std::vector<CharacterPoint>& CharacterPositions() const override;
    QuestObjectState State() const override;
    Routine StartAnimation(Action onComplete) override;
    bool TryFocusOnMarker() override;
    float GetCameraDistanceFromMarker() const override;

    // And these for all.
    const std::vector<CharacterPoint>& AllCharacterPositions() const override { return allPoints_; }
    void ChangeToNewStateInstant(QuestObjectState state, bool keepUncontrolled) override;
    void ShowShadowZone(bool show) override;
    ObjectStates GetDefaultObjectsState() const override;

protected:
    void OnBuilt() override;

private:
    IQuestObjectsReference* Current() const { return steps_.empty() ? nullptr : steps_[current_].Get(); }

    std::vector<Ref<SceneObject>> animationObjects_;

    int questId_ = -1;
    std::vector<Ref<IQuestObjectsReference>> steps_;
    std::size_t current_ = 0;
    bool isPlayed_ = false;  // the current one; only the last one stays so
    std::vector<CharacterPoint> allPoints_;
};

}  // namespace hearth
