#pragma once

#include <map>

#include "engine/base/Vector.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "quests/rules/QuestScene.h"
#include "quests/scene/QuestObjectStates.h"

namespace hearth {

class IScreenplayContext;
class QuestManager;
class QuestMarker;

// The quests' part of the home: what each of them changes there, and the markers over the places where the next ones
// wait (QuestMarkers.cpp). It stands outside of what is switched off while the board is open, since quests go on
// meanwhile.
class SceneQuestManager final : public Component, public QuestScene {
    BOOST_DESCRIBE_CLASS(SceneQuestManager, (Component), (), (),
                         (questMarkerTemplate_, questsObject_, markersContainer_))

public:
    // Once the quests are known: finds what they change. The objects below `questsObject` are called like
    // "Quest_1001".
    void Init();

    Ref<IQuestObjectsReference> GetObjectsReference(int questId) const override;
    std::map<int, std::vector<CharacterPoint>> GetCharacterPoints() const override;
    void ApplyObjects(bool resetToDefaults) override;
    void ShowShadowZone(int questId, bool show) override;
    Routine ShowHome() override;
    Routine FocusOn(int questId) override;
    void LookAtNextQuest() override;
    std::optional<Vector2> PlaceOnScreen(int questId) const override;
    void PlayChanges(int questId, Action onComplete) override;

    bool HasScene(int screenplayId) const override;
    Routine PlayScene(int screenplayId, Quest quest) override;
    void EndScenes() override;

    Ref<SceneObject> GetMarker(int questId) const;
    // The nearest one that is seen under a pixel.
    Ref<QuestMarker> MarkerAt(Vector2 pixel) const;
    std::string SpawnedMarkers() const;  // for logs: "markers=[1001,1002]"
    void SpawnMarkers() override;
    void HideAllMarkers() override;
    void ShowAllMarkers() override;
    void DestroyMarkers(const Quest& quest) override;
    int MarkerUnderPointer() const override;
    void ClickMarker(int questId, bool hideHud) override;
    void FinishQuest(const Quest& quest, Callback<void(const Quest&)> onMarkerSpawned, Action onDone,
                     Callback<void(const std::vector<Quest>&)> onMarkersSpawned) override;
    // A tutorial can forbid to tap one.
    Callback<bool(int questId)> IsMarkerBanned;

    // Sparks over a place of the home.
    void ShowCompleteEffect(Vector3 position);
    Holds::Hold BlockInput() override;
    void SetHudVisible(bool isVisible) override;
    bool IsHudVisible() const override;
    void OfferLevelUp() override;
    Component& Host() override { return *this; }

protected:
    void OnDestroyed() override;

private:
    void FindReferences(const SceneObject& parent);

    void RefreshMarkers();
    void UpdateMarker(const Quest& quest, QuestMarker& marker) const;
    QuestMarker& SpawnMarker(const Quest& quest, const IQuestObjectsReference& reference);
    Routine SpawnMarkerAnimated(Quest quest, Ref<IQuestObjectsReference> reference, bool isFirst);
    std::vector<std::pair<int, Ref<QuestMarker>>> Markers() const;  // that are there, by quest

    Ref<SceneObject> questMarkerTemplate_;
    Ref<SceneObject> questsObject_;
    Ref<SceneObject> markersContainer_;

    QuestManager* quests_ = nullptr;  // both since Init
    std::optional<QuestObjectStates> states_;
    QuestObjectStates::References references_;
    std::vector<std::shared_ptr<IScreenplayContext>> scenes_;  // since EndScenes: they know whom they have sent away
    std::map<int, Ref<SceneObject>> markers_;                  // none while a quest's marker is still to come
    bool areMarkersHidden_ = false;
};

}  // namespace hearth
