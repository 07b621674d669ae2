/*
 * Makes, updates, hides and removes the bubbles over the home and finds the one under a pixel.
 * markers_ holds them by quest id. FinishQuest enters an id without an object first, and
 * SpawnMarkerAnimated fills it in after a pause, so an entry may be null; Markers() leaves such
 * entries out. areMarkersHidden_ is kept apart from the bubbles, so that those spawned later
 * follow it too.
 */
#include "core/GameRegister.h"
#include "core/Wait.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/ResourceManager.h"
#include "engine/base/Log.h"
#include "engine/content/Instantiate.h"
#include "engine/draw/Sprites.h"
#include "engine/ui/Input.h"
#include "engine/world/IsoBox.h"
#include "engine/world/IsoObject.h"
#include "engine/world/IsoWorld.h"
#include "location/scene/IsoPositionResolver.h"
#include "quests/rules/QuestManager.h"
#include "quests/scene/QuestMarker.h"
#include "quests/scene/QuestMarkerPicker.h"
#include "quests/scene/SceneQuestManager.h"

// The bubbles over the home.
namespace hearth {

namespace {

PlayerProfile& Profile() {
    return GameRegister::Get<PlayerProfile>();
}

bool IsAhead(const QuestResource& quest) {
    return Profile().Level() < quest.requiredLevel;
}

}  // namespace

Ref<SceneObject> SceneQuestManager::GetMarker(int questId) const {
    // Null for an unknown id and also for one whose bubble is still to come. Where the difference
    // matters, ask markers_.contains.
    const auto found = markers_.find(questId);
    return found == markers_.end() ? nullptr : found->second;
}

std::vector<std::pair<int, Ref<QuestMarker>>> SceneQuestManager::Markers() const {
    std::vector<std::pair<int, Ref<QuestMarker>>> markers;
    for (const auto& [id, marker] : markers_)
        if (marker) markers.emplace_back(id, marker->Get<QuestMarker>());
    return markers;
}

std::string SceneQuestManager::SpawnedMarkers() const {
    std::string ids;
    // Ids that still wait for their bubble are listed too, as in "markers=[1003,1008]".
    for (const auto& [id, marker] : markers_) ids += (ids.empty() ? "" : ",") + std::to_string(id);
    return "markers=[" + ids + "]";
}

void SceneQuestManager::UpdateMarker(const Quest& quest, QuestMarker& marker) const {
    marker.Initialize(*quest, Profile(), quests_->CanComplete(*quest) || quests_->IsCompleted(*quest));
}

void SceneQuestManager::RefreshMarkers() {
    for (const auto& [id, marker] : Markers()) UpdateMarker(GameRegister::Get<ResourceManager>().GetQuest(id), *marker);
}

void SceneQuestManager::SpawnMarkers() {
    for (const auto& [id, marker] : Markers()) marker->Object().Destroy();
    // This also drops entries without a bubble; a SpawnMarkerAnimated that is waiting then ends,
    // unless the quest is entered again below.
    markers_.clear();
    for (const std::vector<Quest>& quests : {quests_->ActiveQuests(), quests_->UpcomingQuests()})
        for (const Quest& quest : quests)
            if (const auto reference = GetObjectsReference(quest->id)) SpawnMarker(quest, *reference);
}

// It stands on the ground of the quest's point, with its tip there.
QuestMarker& SceneQuestManager::SpawnMarker(const Quest& quest, const IQuestObjectsReference& reference) {
    SceneObject& object = Instantiate(*questMarkerTemplate_, markersContainer_.Get());
    object.SetName("QuestMarker_" + std::to_string(quest->id));
    object.SetActive(true);

    const Ref<SceneObject> point = reference.CenterObject();
    // The quest's own height goes first, then the one worked out from the point. If that fails
    // too, it is logged and 4 is used, so the marker still appears.
    const std::optional<float> height = reference.CustomZ() ? reference.Z() : IsoPositionResolver::GetIsoHeight(point);
    if (!height)
        LogError(
            Format("Failed to automatically determine the z-coordinate for marker, quest id: '{0}', flag point: '{1}'",
                   quest->id, point->Name()));
    IsoObject& iso = *object.Get<IsoObject>();
    const Vector3 place = iso.World()->ToPlace(point->GetTransform().Position().Flat(), height.value_or(4));
    // SetCorner wants a corner, so half the ground size is taken off to centre the object on the
    // point: with a size of 2 by 2 and a place of (10, 6) the corner is (9, 5).
    iso.SetCorner(place - Vector3(iso.Size().Flat() * 0.5f));

    // What the quest changes is drawn while the player still works for it.
    for (const auto& [thing, isActive] : reference.GetDefaultObjectsState())
        Sprites::Get().Prepare(iso.World()->PicturesOf(*thing, true));

    // MarkerAt finds bubbles by this box, so without it a marker could not be tapped.
    IsoBox& box = *object.GetOrAdd<IsoBox>();
    box.SetTrigger(true);
    box.SetBox(Box3::Around({2, 2, 1.75f}, {2.5f, 2.5f, 2.2f}));  // around the bubble, as it is seen

    markers_[quest->id] = &object;
    QuestMarker& marker = *object.Get<QuestMarker>();
    UpdateMarker(quest, marker);
    // Comes before Appear, which leaves a hidden marker at scale 0.
    if (areMarkersHidden_) marker.HideAtOnce();
    return marker;
}

void SceneQuestManager::HideAllMarkers() {
    areMarkersHidden_ = true;
    for (const auto& [id, marker] : Markers()) marker->Hide();
}

void SceneQuestManager::ShowAllMarkers() {
    areMarkersHidden_ = false;
    for (const auto& [id, marker] : Markers()) marker->Show();
}

void SceneQuestManager::DestroyMarkers(const Quest& quest) {
    if (const Ref<SceneObject> marker = GetMarker(quest->id)) {
        // With its id at 0 the marker ignores taps, should one still reach it.
        marker->Get<QuestMarker>()->Reset();
        marker->Destroy();
    }
    // Done even when there is no bubble yet: the missing entry tells a waiting SpawnMarkerAnimated
    // to give up.
    markers_.erase(quest->id);
}

// --- Those that a quest brings ---

void SceneQuestManager::FinishQuest(const Quest& quest, Callback<void(const Quest&)> onMarkerSpawned, Action onDone,
                                    Callback<void(const std::vector<Quest>&)> onMarkersSpawned) {
    constexpr int mostAhead = 4;  // markers that wait for the player's level
    ResourceManager& resources = GameRegister::Get<ResourceManager>();
    auto ahead =
        std::ranges::count_if(markers_, [&](const auto& entry) { return IsAhead(*resources.GetQuest(entry.first)); });
    std::vector<Quest> spawned;
    for (const int id : quest->UnlockQuestsId()) {
        const Quest unlocked = resources.GetQuest(id);
        if (!quests_->IsUnlocked(*unlocked) || !quests_->IsReleased(*unlocked) || quests_->IsCompleted(*unlocked))
            continue;
        // The count goes up only for quests that are ahead. With three such markers and two more
        // unlocked, the first makes it four and the second is skipped; quests within the player's
        // level are not limited.
        if (IsAhead(*unlocked) && ahead++ >= mostAhead) continue;
        const auto reference = GetObjectsReference(id);
        if (!reference) continue;
        // The empty entry says that a bubble is on its way. A marker that is already there is
        // kept.
        markers_.try_emplace(id);
        // `spawned` is filled only after this call, so isFirst is true for just the first quest
        // that gets here.
        Routines::Get().Start(*this, SpawnMarkerAnimated(unlocked, reference, spawned.empty()),
                              {.onEnd =
                                   [=] {
                                       if (onMarkerSpawned) onMarkerSpawned(unlocked);
                                   },
                               .outlivesSwitchOff = true});
        spawned.push_back(unlocked);
    }
    // onDone is called only if nothing was spawned. Otherwise the list is reported after 1.5
    // seconds, as long as the two waits of SpawnMarkerAnimated together.
    if (spawned.empty()) {
        if (onDone) onDone();
    } else if (onMarkersSpawned) {
        Wait::ForSeconds(1.5, [=] { onMarkersSpawned(spawned); });
    }
}

// The view goes to the first one. Meanwhile everything may have been made anew, or the quest taken back.
Routine SceneQuestManager::SpawnMarkerAnimated(Quest quest, Ref<IQuestObjectsReference> reference, bool isFirst) {
    // Held across the waits and given back however the routine ends, the early co_return included.
    const Holds::Hold running = quests_->questAnimationRunning.Take();
    if (isFirst) reference->TryFocusOnMarker();
    co_await Seconds(1);
    // No entry means that the quest was taken back during the wait. An entry with a bubble means
    // that SpawnMarkers was faster, so it is only updated; an empty one gets its bubble now.
    if (!markers_.contains(quest->id)) co_return;
    if (const Ref<SceneObject> marker = GetMarker(quest->id))
        UpdateMarker(quest, *marker->Get<QuestMarker>());
    else
        SpawnMarker(quest, *reference).Appear();
    co_await Seconds(0.5);
    // Only the quest that the view went to is reported as focused, once its bubble has had time to
    // grow.
    if (isFirst) quests_->RaiseQuestEvent(quest, QuestEvent::Focused);
}

// --- Taps ---

Ref<QuestMarker> QuestMarkerPicker::PickMarkerUnderPointer() {
    const auto* home = GameRegister::Find<SceneQuestManager>();
    return home ? home->MarkerAt(Input::Get().PointerPlace()) : nullptr;
}

Ref<QuestMarker> SceneQuestManager::MarkerAt(Vector2 pixel) const {
    // Other boxes and hidden markers are passed over, so a visible marker further on in the hits
    // can still be found.
    for (const Ref<IsoBox>& box : markersContainer_->GetAbove<IsoWorld>()->HitsAt(pixel))
        if (const auto marker = box->Object().Get<QuestMarker>(); marker && !marker->IsHidden()) return marker;
    return nullptr;
}

int SceneQuestManager::MarkerUnderPointer() const {
    const Ref<QuestMarker> marker = QuestMarkerPicker::PickMarkerUnderPointer();
    // 0 stands for no marker, the same id that a reset one has.
    return marker ? marker->QuestId() : 0;
}

void SceneQuestManager::ClickMarker(int questId, bool hideHud) {
    if (const Ref<SceneObject> marker = GetMarker(questId)) marker->Get<QuestMarker>()->HandleClick(hideHud);
}

}  // namespace hearth
