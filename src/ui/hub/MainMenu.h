#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class CaptchaPopup;
class ConfirmationPopup;
class PopupMessageBehaviour;

// The hub of the interface: every window, the buttons around the screen and the top bar hang here, and everybody
// reaches them through it (GameRegister::Get<AppMenu>().MainMenu->settingsMenu). The layout main_menu wires them; any
// of them may be absent.
class MainMenu : public Component {
    BOOST_DESCRIBE_CLASS(MainMenu, (Component), (popupMessage, confirmationPopup, captchaPopup), (), ())

public:
    Ref<PopupMessageBehaviour> popupMessage;
    Ref<ConfirmationPopup> confirmationPopup;
    Ref<CaptchaPopup> captchaPopup;

    // The back key with no window open.
    void OnExit();
};

}  // namespace hearth
