/*
 * Connects the quests with their objects in the scene and with the screen. Init looks up the
 * QuestManager, creates the states that work with it and fills references_ by searching the scene;
 * the methods that take a quest's id then find its objects in that map, so Init has to come first.
 * Through them objects are switched, changes are played and the view is moved. PlayScene gathers
 * the contexts of its scenes in scenes_ until EndScenes restores their characters together.
 */
#include "quests/scene/SceneQuestManager.h"

#include <algorithm>

#include "board/screen/MergeMenu.h"
#include "board/screen/level/LevelUpBox.h"
#include "core/GameRegister.h"
#include "core/pools/ObjectPool.h"
#include "data/sync/Session.h"
#include "engine/base/Log.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/Transform.h"
#include "engine/world/IsoWorld.h"
#include "engine/world/WorldCamera.h"
#include "quests/rules/QuestManager.h"
#include "quests/screen/GoToQuest.h"
#include "story/screenplay/IScreenplayContext.h"
#include "story/screenplay/ScreenplayCharactersController.h"
#include "story/screenplay/ScreenplayManager.h"
#include "ui/helpers/GuiConfigsInfo.h"
#include "ui/hud/Hud.h"
#include "ui/hud/TopMenu.h"
#include "ui/popups/Windows.h"

// The references, and what the quests do with the screen. The markers are in QuestMarkers.cpp.
namespace hearth {

HEARTHFOLD_COMPONENT(SceneQuestManager);

void SceneQuestManager::Init() {
    // Registered under both types without ownership, so OnDestroyed must replace both entries
    // before this object is gone.
    GameRegister::SetUnowned<QuestScene>(*this);
    GameRegister::SetUnowned<SceneQuestManager>(*this);
    quests_ = &GameRegister::Get<QuestManager>();
    // The states keep a reference to the manager, so it has to be looked up before.
    states_.emplace(*quests_);
    GameRegister::Get<Session>().ProfileUpdated.Add(this, [this](bool, bool) { RefreshMarkers(); });
    FindReferences(*questsObject_);
}

void SceneQuestManager::OnDestroyed() {
    // Without Init nothing was registered, and the entries in the register are not this object's
    // to replace.
    if (!quests_) return;
    // A plain QuestScene takes over, so whoever asks for one still gets an object, while
    // SceneQuestManager itself becomes null.
    GameRegister::Set(std::make_shared<QuestScene>());
    GameRegister::Set<SceneQuestManager>(nullptr);
}

// Goes down the tree until it meets quest objects and doesn't look below them, so a reference
// nested inside another isn't found.
void SceneQuestManager::FindReferences(const SceneObject& parent) {
    constexpr std::size_t idBegins = std::string_view("Quest_").size();
    for (const Ref<SceneObject>& child : parent.ChildrenNow()) {
        const auto reference = child->Get<IQuestObjectsReference>();
        if (!reference) {
            FindReferences(*child);
            continue;
        }
        const std::string& name = child->Name();
        // Reads what follows the first six characters: "Quest_1001" gives 1001. A name of six
        // characters or fewer gives no id and is logged, and its objects stay out of the map.
        const std::optional<int> id = name.size() > idBegins ? ParseInt(name.substr(idBegins)) : std::nullopt;
        if (!id) {
            LogError("Quest objects without the id of a quest in their name: " + name);
            continue;
        }
        reference->SetQuestId(*id);
        // If two objects carry the same id, the one found later replaces the earlier.
        references_[*id] = reference;
    }
}

// --- What quests change ---

Ref<IQuestObjectsReference> SceneQuestManager::GetObjectsReference(int questId) const {
    const auto found = references_.find(questId);
    return found == references_.end() ? nullptr : found->second;
}

std::map<int, std::vector<CharacterPoint>> SceneQuestManager::GetCharacterPoints() const {
    std::map<int, std::vector<CharacterPoint>> points;
    for (const auto& [id, reference] : references_)
        if (!reference->AllCharacterPositions().empty()) points[id] = reference->AllCharacterPositions();
    return points;
}

// What was restored is light, also when this device learns of it only now. But the player sees how it becomes so.
void SceneQuestManager::ApplyObjects(bool resetToDefaults) {
    states_->Apply(references_, resetToDefaults);
    // A quest whose change is still to come keeps its shadow for now, just as QuestObjectStates
    // leaves its objects alone.
    for (const auto& [id, reference] : references_)
        if (!quests_->IsChangeToCome(id)) reference->ShowShadowZone(!quests_->IsCompleted(id));
}

void SceneQuestManager::ShowShadowZone(int questId, bool show) {
    if (const auto reference = GetObjectsReference(questId)) reference->ShowShadowZone(show);
}

Routine SceneQuestManager::ShowHome() {
    // Shared by the callback and the waiting routine, so the flag lives on even if one of them is
    // gone before the other.
    const auto isSeen = std::make_shared<bool>(false);
    MergeMenu::Get().Hide({.onHidden = [=] { *isSeen = true; }});
    co_await Until([=] { return *isSeen; });
}

Routine SceneQuestManager::FocusOn(int questId) {
    const auto reference = GetObjectsReference(questId);
    // Only a view that is too far away and could be moved costs the half second; otherwise the
    // routine ends at once.
    if (reference && reference->GetCameraDistanceFromMarker() > 1 && reference->TryFocusOnMarker())
        co_await Seconds(0.5);
}

void SceneQuestManager::LookAtNextQuest() {
    const auto quests = quests_->GetQuests();
    // The quest that requires the fewest stars; among equals, the first in the list.
    const auto next = std::ranges::min_element(quests, {}, [](const auto& quest) { return quest->requireStars; });
    if (next != quests.end()) LookAtQuest(*next);
}

std::optional<Vector2> SceneQuestManager::PlaceOnScreen(int questId) const {
    const auto reference = GetObjectsReference(questId);
    const Ref<WorldCamera> camera = markersContainer_->GetAbove<WorldCamera>();
    // There is no place to answer without the quest's objects, their centre or a camera above the
    // markers.
    if (!reference || !reference->CenterObject() || !camera) return {};
    return camera->ToScreen(reference->CenterObject()->GetTransform().Position().Flat());
}

void SceneQuestManager::PlayChanges(int questId, Action onComplete) {
    const Ref<IQuestObjectsReference> quest = GetObjectsReference(questId);
    // StartAnimation calls this after its closing instant change, so onComplete finds the objects
    // in their final state. The effect follows it, and only if there is a centre to show it at.
    const Action onChanged = [=, this] {
        onComplete();
        if (quest->CenterObject()) ShowCompleteEffect(quest->CenterObject()->GetTransform().Position());
    };
    Routines::Get().Start(*this, quest->StartAnimation(onChanged), {.outlivesSwitchOff = true});
}

// --- Scenes ---

bool SceneQuestManager::HasScene(int screenplayId) const {
    // An id of 0 or less stands for no scene and isn't looked up.
    return screenplayId > 0 && GameRegister::Get<ScreenplayManager>().Contains(screenplayId);
}

Routine SceneQuestManager::PlayScene(int screenplayId, Quest quest) {
    ScreenplayManager& screenplays = GameRegister::Get<ScreenplayManager>();
    if (!screenplays.Run(screenplayId, quest)) co_return;
    // Taken before the wait, because another screenplay may be the current one afterwards.
    scenes_.push_back(screenplays.CurrentContext());
    // The wait also ends when no screenplay is left or another has taken over; waiting for
    // IsPlayed alone could then go on forever.
    co_await Until([&screenplays, screenplayId] {
        const Shared<Screenplay> current = screenplays.CurrentScreenplay();
        return !current || current->Id != screenplayId || current->IsPlayed;
    });
}

void SceneQuestManager::EndScenes() {
    // The list is emptied before the first scene is restored, so a second call restores nothing
    // twice.
    for (const std::shared_ptr<IScreenplayContext>& scene : std::exchange(scenes_, {}))
        if (scene) scene->CharactersController().Restore(*scene);
}

// --- The screen ---

void SceneQuestManager::ShowCompleteEffect(Vector3 position) {
    const Ref<WorldCamera> camera = markersContainer_->GetAbove<WorldCamera>();
    // Without a camera the flattened position is used as it is.
    const Vector2 place = camera ? camera->ToScreen(position.Flat()) : position.Flat();
    GuiConfigsInfo::Instance().Vfx.SpawnFor(1, "QuestCompliteGreen", place, Hud::Get().Object());
}

Holds::Hold SceneQuestManager::BlockInput() {
    return Hud::Get().EnableScreener();
}

void SceneQuestManager::SetHudVisible(bool isVisible) {
    Hud::Get().MainMenuButtonsController.SetVisible(isVisible);
}

bool SceneQuestManager::IsHudVisible() const {
    return Hud::Get().MainMenuButtonsController.IsBottomVisible();
}

void SceneQuestManager::OfferLevelUp() {
    if (const auto box = Windows::Find<LevelUpBox>(); box && TopMenu::Get().CanLevelUp) box->Show(true);
}

}  // namespace hearth
