#include "ui/hub/MainMenu.h"

#include "engine/content/ComponentType.h"
#include "ui/hub/GuiInfo.h"
#include "ui/popups/CaptchaPopup.h"
#include "ui/popups/ConfirmationPopup.h"
#include "ui/popups/ExitConfirmation.h"
#include "ui/popups/MessageBoxBehaviour.h"
#include "ui/popups/PopupMessageBehaviour.h"

namespace hearth {

HEARTHFOLD_COMPONENT(GuiInfo);
HEARTHFOLD_COMPONENT(MainMenu);

void MainMenu::OnExit() {
    ExitConfirmation::RequestExit();
}

}  // namespace hearth
