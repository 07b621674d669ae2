/*
 * Starts an event board's lessons at most once per launcher, when the popup queue is empty, no
 * quest is being completed and both edges of the HUD are visible.
 */
#include "story/tutorial/screen/EventTutorialLauncher.h"

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "data/model/GameBoardParams.h"
#include "data/model/PlayerProfile.h"
#include "economy/rules/PopupQueue.h"
#include "quests/rules/QuestManager.h"
#include "story/tutorial/screen/EventTutorial.h"
#include "ui/hud/Hud.h"
#include "ui/popups/Windows.h"

namespace hearth {

bool EventTutorialLauncher::CanLaunch() const {
    const HudVisibility& edges = Hud::Get().MainMenuButtonsController;
    return GameRegister::Get<PopupQueue>().Count() == 0 && !GameRegister::Get<QuestManager>().IsCompletingQuest &&
           edges.IsTopVisible() && edges.IsBottomVisible();
}

void EventTutorialLauncher::Launch(int eventId) {
    const Ref<EventTutorial> tutorial = Windows::Find<EventTutorial>();
    // A refusal here or at the board check leaves isLaunched_ false, so a later call can still
    // succeed.
    if (isLaunched_ || !tutorial || !GameSettings::TutorialEventAvailable || !CanLaunch()) return;
    const Shared<GameBoardParams> board = GameRegister::Get<PlayerProfile>().FindGameBoard(eventId);
    if (!board || !board->tutorialStage.empty()) return;
    // Set after the checks, so that a refused call doesn't use up the one launch.
    isLaunched_ = true;
    tutorial->Activate(eventId);
}

}  // namespace hearth
