#include "story/tutorial/screen/commands/QuestCommands.h"

#include "core/GameRegister.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Button.h"
#include "location/scene/SceneObjectsContainer.h"
#include "quests/rules/QuestManager.h"
#include "quests/scene/IQuestObjectsReference.h"
#include "quests/scene/QuestMarker.h"
#include "quests/scene/SceneQuestManager.h"
#include "ui/hub/AppMenu.h"
#include "ui/hub/IQuestBox.h"
#include "ui/hub/ScreenStateQuery.h"
#include "ui/popups/Windows.h"

namespace hearth {

namespace {

QuestManager& Quests() {
    return GameRegister::Get<QuestManager>();
}

}  // namespace

std::optional<Vector2> GetMarkerPoint(int questId) {
    const Ref<SceneObjectsContainer> home = GameRegister::Get<AppMenu>().SceneObjects;
    if (!home || !Quests().CanComplete(questId)) return {};
    const Ref<SceneObject> marker = home->Object().GetBelow<SceneQuestManager>()->GetMarker(questId);
    if (!marker) return {};
    return home->SceneCamera()->ToScreen(marker->Get<QuestMarker>()->fingerPoint->Position().Flat());
}

std::vector<Vector2> GetMarkerTips() {
    std::vector<Vector2> tips;
    const Ref<SceneObjectsContainer> home = GameRegister::Get<AppMenu>().SceneObjects;
    if (!home) return tips;
    for (const auto& quest : Quests().GetQuests())
        if (const auto marker = home->Object().GetBelow<SceneQuestManager>()->GetMarker(quest->id))
            tips.push_back(home->SceneCamera()->ToScreen(marker->GetTransform().Position().Flat()));
    return tips;
}

bool CompleteQuestCommand::CanStart() {
    return Quests().CanComplete(questId_) && !ScreenStateQuery().IsBoardFree(BoardScope::Any);
}

bool CompleteQuestCommand::CheckReady() {
    const auto box = Windows::Find<IQuestBox>();
    const bool isInQuestBox = ScreenStateQuery().IsOnlyQuestBoxOpen() && !box->IsAnimating() && box->IsShow() &&
                              !Owner.CanvasObserver.Changed;
    if (!isInQuestBox &&
        (Owner.CameraObserver.IsMoving() || !Owner.MainMenuShowed.IsReached(0.5) || !IsInterfaceStill()))
        return false;
    return std::exchange(isInQuestBox_, isInQuestBox) == isInQuestBox;
}

bool CompleteQuestCommand::CheckCompleted() {
    return Quests().IsCompleted(questId_);
}

TutorialCommand::Targets CompleteQuestCommand::GetTargets() const {
    if (!isInQuestBox_ || !(Quests().CanComplete(questId_) || Quests().IsCompleted(questId_))) return {};
    return {&Windows::Find<IQuestBox>()->CompleteButton()->Object()};
}

bool FocusQuestCommand::CheckReady() {
    const ScreenStateQuery screen;
    if (!screen.IsHomeFree() || !IsInterfaceStill()) return false;
    const std::optional<Vector2> marker = GetMarkerPoint(questId_);
    const bool isSeen = !marker || Box{{}, Screen::Get().Size()}.Contains(*marker);
    return isSeen || Owner.CameraNotChanged.IsReached(3);
}

void FocusQuestCommand::Begin() {
    if (const auto place = Quests().GetObjectsReference(questId_)) place->TryFocusOnMarker();
}

}  // namespace hearth
