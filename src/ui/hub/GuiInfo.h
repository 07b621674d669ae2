#pragma once

#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

class MainMenu;
class MessageBoxBehaviour;

// On the root of the interface: where the start finds the parts that it hands on to the services.
class GuiInfo : public Component {
    BOOST_DESCRIBE_CLASS(GuiInfo, (Component), (mainMenu, msgBox, loadingPopup), (), ())

public:
    Ref<MainMenu> mainMenu;
    Ref<MessageBoxBehaviour> msgBox;
    Ref<SceneObject> loadingPopup;
};

}  // namespace hearth
