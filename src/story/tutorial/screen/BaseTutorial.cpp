/*
 * Runs a board's lessons frame by frame: Start fetches the script, hands it with the server's
 * records to a TutorialRunner and switches the object on. After that OnFrame refreshes what the
 * stage commands look at, lets the runner step, sets the darkness and ends the lessons once the
 * runner has finished. The queries at the end answer from the current stage's condition, and
 * forbid nothing when there is no stage.
 */
#include "story/tutorial/screen/BaseTutorial.h"

#include <algorithm>

#include "board/screen/ItemDragController.h"
#include "board/screen/MergeMenu.h"
#include "board/screen/tasks/TasksPanel.h"
#include "core/GameRegister.h"
#include "engine/base/Clock.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Text.h"
#include "story/tutorial/screen/TutorialLimits.h"
#include "story/tutorial/screen/script/TutorialScriptRegistry.h"
#include "story/tutorial/screen/view/TutorialView.h"
#include "ui/curtain/IntroScreenLock.h"
#include "ui/hud/ScreenStateQuery.h"
#include "ui/popups/Windows.h"
#include "ui/widgets/InvertMask.h"

namespace hearth {

BaseTutorial::BaseTutorial()
    : MainMenuShowed([] { return ScreenStateQuery().IsHomeFree(); }),
      MergeMenuShowed([] { return ScreenStateQuery().IsBoardFree(BoardScope::Any); }),
      CameraNotChanged([this] { return !CameraObserver.IsMoving(); }) {}

void BaseTutorial::OnBuilt() {
    Windows::Add(*this, Windows::Kind::Screen);
}

// Without a script it returns before anything is touched. The runner has to exist before
// SetActive, because OnFrame uses it without a check.
void BaseTutorial::Start(int boardId, Callback<void(int)> onSkip, std::vector<TutorialStageStructure> records) {
    std::unique_ptr<TutorialScript> script = TutorialScriptRegistry::GetScript(boardId, *this);
    if (!script) return;
    TutorialLimits::Connect();
    tutorialView->Init(std::move(onSkip));
    if (!GridObserver) GridObserver = std::make_unique<BoardActivityMonitor>(*this);
    stageController_ = std::make_unique<TutorialRunner>(boardId);
    stageController_->StartScript(std::move(script), std::move(records));
    Object().SetActive(true);
}

// The observers tick before Step so that the commands judge this frame, and CameraObserver ticks
// before CameraNotChanged, which asks it whether the camera moves.
void BaseTutorial::OnFrame() {
    CanvasObserver.Tick();
    CameraObserver.Tick();
    CameraNotChanged.Tick();
    MainMenuShowed.Tick();
    MergeMenuShowed.Tick();
    // A moving strip prolongs the light but can't start it: after a stage done at 10.0 the light
    // lasts until 11.0, and a move seen at 10.9 stretches that to 11.23.
    if (IsAdmired() && IsTasksChanged()) admiredUntil_ = Clock::Get().Time() + 0.33;
    stageController_->Step();
    LightUp();
    if (stageController_->IsFinished()) End();
    tutorialView->debugStage->SetText(stageController_->DebugText());
}

bool BaseTutorial::IsAdmired() const {
    constexpr double Moment = 1;
    return GameRegister::Get<IntroScreenLock>().IsSeen() ||
           Clock::Get().Time() < std::max(stageController_->LastCompletion() + Moment, admiredUntil_);
}

// Half dark while the player drags something: where it may go is seen.
void BaseTutorial::LightUp() {
    const bool isDragging = GameRegister::Get<ItemDragController>().IsDragging;
    tutorialView->invertMask->SetDarkness(IsAdmired() ? 0 : isDragging ? 0.5f : 1);
}

void BaseTutorial::End() {
    // Rules left by the last stage must not outlive the lessons. The runner itself stays, since
    // OnFrame still reads its debug text after this.
    ItemBlocker.ClearRules();
    Object().SetActive(false);
}

bool BaseTutorial::IsTasksChanged() const {
    const TasksPanel& strip = *MergeMenu::Get().TasksPanel;
    return strip.IsTasksUpdate || strip.IsTaskCompletion;
}

const StageCondition& BaseTutorial::Condition() const {
    // Static, because a reference to it is handed out.
    static const StageCondition none;
    return stageController_ && stageController_->CurrentStage() ? stageController_->CurrentStage()->condition : none;
}

bool BaseTutorial::ContainsItemInIgnoreList(int uid, int itemId) const {
    return std::ranges::count(Condition().IgnoredUids, uid) > 0 ||
           std::ranges::count(Condition().IgnoredItemIds, itemId) > 0;
}

bool BaseTutorial::CanClickMarker(int questId) const {
    return std::ranges::count(Condition().BlockedMarkerIds, questId) == 0;
}

}  // namespace hearth
