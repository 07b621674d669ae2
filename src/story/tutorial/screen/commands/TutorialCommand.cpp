#include "story/tutorial/screen/commands/TutorialCommand.h"

#include "ui/hub/ScreenStateQuery.h"
#include "ui/hud/Hud.h"

namespace hearth {

bool TutorialCommand::IsBoardFree() {
    return ScreenStateQuery().IsBoardFree(BoardScope::Main);
}

bool TutorialCommand::IsInterfaceStill() const {
    const Hud& hud = Hud::Get();
    return !hud.screener->IsActive() && !hud.MainMenuButtonsController.IsMoving() && !Owner.CanvasObserver.Changed;
}

}  // namespace hearth
