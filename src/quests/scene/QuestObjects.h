#pragma once

#include <string>
#include <vector>

#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "location/things/ShadowZone.h"
#include "quests/rules/CharacterPoint.h"
#include "quests/rules/IQuestObjectsReference.h"
#include "quests/scene/ChangingThing.h"
#include "quests/scene/QuestTimeline.h"

namespace hearth {

// What the two kinds of quest objects have in common. It stands on the object that holds a quest's things, whose name
// ends in the quest's id: "Quest_1001".
class QuestObjects : public Component, public IQuestObjectsReference, public QuestChanges {
    BOOST_DESCRIBE_CLASS(QuestObjects, (Component, QuestChanges), (), (),
                         (centerObject_, customZ_, z_, dependsOn_, characterPoints_, questShadowZone_))

public:
    int QuestId() const override { return questId_; }
    void SetQuestId(int id) override { questId_ = id; }

    Ref<SceneObject> CenterObject() const override { return centerObject_; }
    bool CustomZ() const override { return customZ_; }
    float Z() const override { return z_; }
    std::vector<Ref<IQuestObjectsReference>> DependsOn() const override;
    const std::vector<CharacterPoint>& CharacterPositions() const override { return characterPoints_; }
    const std::vector<CharacterPoint>& AllCharacterPositions() const override { return characterPoints_; }

    QuestObjectState State() const override { return state_; }
    void ChangeToNewStateInstant(QuestObjectState state, bool keepUncontrolled) override;
    Routine StartAnimation(Action onComplete) override;

    bool TryFocusOnMarker() override;
    float GetCameraDistanceFromMarker() const override;
    void ShowShadowZone(bool show) override;
    ObjectStates GetDefaultObjectsState() const override;

protected:
    void OnBuilt() override;
    virtual QuestTimeline Timeline() const = 0;

private:
    void Do(const QuestStep& step);
    void StartSound() const;
    void Know(const Ref<SceneObject>& object);
    ChangingThing* Find(const Ref<SceneObject>& object);

    int questId_ = -1;
    Ref<SceneObject> centerObject_;  // where the marker stands and the view goes
    bool customZ_ = false;           // the marker's height is `z`, not that of the ground
    float z_ = 0;
    std::vector<Ref<SceneObject>> dependsOn_;  // the objects of quests without which this one can't be seen
    std::vector<CharacterPoint> characterPoints_;
    Ref<ShadowZone> questShadowZone_;  // dark until the quest is done

    QuestObjectState state_ = QuestObjectState::Disabled;
    std::vector<ChangingThing> things_;
};

// A quest whose things go and come in an order, each in its own way.
class AnimatedQuestObjectsReference final : public QuestObjects {
    BOOST_DESCRIBE_CLASS(AnimatedQuestObjectsReference, (QuestObjects), (), (), ())

public:
    float FullAnimationDuration() const override { return hearth::FullAnimationDuration(*this); }

protected:
    QuestTimeline Timeline() const override { return QuestTimeline::Of(*this); }
};

// A quest whose things all change together, in `animationTime`.
class QuestObjectsReference final : public QuestObjects {
    BOOST_DESCRIBE_CLASS(QuestObjectsReference, (QuestObjects), (), (), ())

public:
    float FullAnimationDuration() const override { return animationTime; }

protected:
    QuestTimeline Timeline() const override { return QuestTimeline::AllAtOnce(*this); }
};

}  // namespace hearth
