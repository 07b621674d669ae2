#include "ui/hub/MainMenu.h"

#include "engine/content/ComponentType.h"
#include "ui/popups/ExitConfirmation.h"
#include "ui/popups/PopupMessageBehaviour.h"

namespace hearth {

HEARTHFOLD_COMPONENT(MainMenu);

void MainMenu::OnExit() {
    ExitConfirmation::RequestExit();
}

}  // namespace hearth
