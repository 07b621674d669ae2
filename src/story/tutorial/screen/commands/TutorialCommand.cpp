#include "story/tutorial/screen/commands/TutorialCommand.h"

#include "ui/hub/MainMenu.h"
#include "ui/hub/ScreenStateQuery.h"

namespace hearth {

bool TutorialCommand::IsBoardFree() {
    return ScreenStateQuery().IsBoardFree(BoardScope::Main);
}

bool TutorialCommand::IsInterfaceStill() const {
    const MainMenu& menu = MainMenu::Get();
    return !menu.screener->IsActive() && !menu.MainMenuButtonsController.IsMoving() && !Owner.CanvasObserver.Changed;
}

}  // namespace hearth
