/*
 * Finds quest markers on the screen and follows a quest from its marker to its window until it is
 * completed. CompleteQuestCommand keeps in isInQuestBox_ which of the two places the player is at;
 * CheckReady writes it and GetTargets reads it, so the readiness check has to run before the
 * targets are right. FocusQuestCommand shares the marker lookup and turns the view back once the
 * marker is off the screen.
 */
#include "story/tutorial/screen/commands/QuestCommands.h"

#include "core/GameRegister.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Button.h"
#include "engine/world/WorldCamera.h"
#include "quests/rules/IQuestObjectsReference.h"
#include "quests/rules/QuestManager.h"
#include "quests/scene/QuestMarker.h"
#include "quests/scene/SceneQuestManager.h"
#include "ui/hud/IQuestBox.h"
#include "ui/hud/ScreenStateQuery.h"
#include "ui/popups/Windows.h"

namespace hearth {

namespace {

QuestManager& Quests() {
    return GameRegister::Get<QuestManager>();
}

// None in a game without a home.
Ref<SceneObject> FindMarker(int questId) {
    const auto* home = GameRegister::Find<SceneQuestManager>();
    return home ? home->GetMarker(questId) : nullptr;
}

Vector2 ToScreen(const Transform& place) {
    return place.Object().GetAbove<WorldCamera>()->ToScreen(place.Position().Flat());
}

}  // namespace

std::optional<Vector2> GetMarkerPoint(int questId) {
    // A marker that exists is still left out while its quest can't be completed; GetMarkerTips
    // doesn't ask for that.
    const Ref<SceneObject> marker = Quests().CanComplete(questId) ? FindMarker(questId) : nullptr;
    if (!marker) return {};
    return ToScreen(*marker->Get<QuestMarker>()->fingerPoint);
}

std::vector<Vector2> GetMarkerTips() {
    std::vector<Vector2> tips;
    for (const auto& quest : Quests().GetQuests())
        if (const auto marker = FindMarker(quest->id)) tips.push_back(ToScreen(marker->GetTransform()));
    return tips;
}

bool CompleteQuestCommand::CanStart() {
    return Quests().CanComplete(questId_) && !ScreenStateQuery().IsBoardFree(BoardScope::Any);
}

bool CompleteQuestCommand::CheckReady() {
    const auto box = Windows::Find<IQuestBox>();
    // box is touched only after the query has found the quest window open.
    const bool isInQuestBox = ScreenStateQuery().IsOnlyQuestBoxOpen() && !box->IsAnimating() && box->IsShow() &&
                              !Owner.CanvasObserver.Changed;
    if (!isInQuestBox &&
        (Owner.CameraObserver.IsMoving() || !Owner.MainMenuShowed.IsReached(0.5) || !IsInterfaceStill()))
        return false;
    // Stores the new place and says yes only if it equals the old one. When the window opens,
    // false becomes true and the answer is no; the next check compares true with true and says
    // yes.
    return std::exchange(isInQuestBox_, isInQuestBox) == isInQuestBox;
}

bool CompleteQuestCommand::CheckCompleted() {
    return Quests().IsCompleted(questId_);
}

TutorialCommand::Targets CompleteQuestCommand::GetTargets() const {
    // A completed quest still has its button as target, so the target doesn't vanish while the
    // window is still open.
    if (!isInQuestBox_ || !(Quests().CanComplete(questId_) || Quests().IsCompleted(questId_))) return {};
    return {&Windows::Find<IQuestBox>()->CompleteButton()->Object()};
}

bool FocusQuestCommand::CheckReady() {
    const ScreenStateQuery screen;
    if (!screen.IsHomeFree() || !IsInterfaceStill()) return false;
    const std::optional<Vector2> marker = GetMarkerPoint(questId_);
    // Without a marker there is nothing to lead back to, so that counts as seen. Otherwise the
    // point must lie between (0, 0) and the screen size.
    const bool isSeen = !marker || Box{{}, Screen::Get().Size()}.Contains(*marker);
    // A marker out of sight doesn't turn the view at once: the camera must first have been left
    // alone long enough, or it would pull against the player's own move.
    return isSeen || Owner.CameraNotChanged.IsReached(3);
}

void FocusQuestCommand::Begin() {
    if (const auto place = Quests().GetObjectsReference(questId_)) place->TryFocusOnMarker();
}

}  // namespace hearth
