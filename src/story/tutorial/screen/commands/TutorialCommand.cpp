/*
 * Answers for all commands whether the main board is free and whether the HUD is at rest, reading
 * the live state at each call.
 */
#include "story/tutorial/screen/commands/TutorialCommand.h"

#include "ui/hud/Hud.h"
#include "ui/hud/ScreenStateQuery.h"

namespace hearth {

bool TutorialCommand::IsBoardFree() {
    return ScreenStateQuery().IsBoardFree(BoardScope::Main);
}

bool TutorialCommand::IsInterfaceStill() const {
    const Hud& hud = Hud::Get();
    return !hud.screener->IsActive() && !hud.MainMenuButtonsController.IsMoving() && !Owner.CanvasObserver.Changed;
}

}  // namespace hearth
