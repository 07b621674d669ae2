#include "story/tutorial/screen/commands/TutorialCommand.h"

#include "core/GameRegister.h"
#include "ui/hub/AppMenu.h"
#include "ui/hub/MainMenu.h"

namespace hearth {

bool TutorialCommand::IsInterfaceStill() const {
    const MainMenu& menu = *GameRegister::Get<AppMenu>().MainMenu;
    return !menu.screener->IsActive() && !menu.MainMenuButtonsController.IsMoving() && !Owner.CanvasObserver.Changed;
}

}  // namespace hearth
