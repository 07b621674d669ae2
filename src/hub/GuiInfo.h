#pragma once

#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

class MainMenu;
class MessageBoxBehaviour;
class TestMarker;

// On the root of the interface: where the start finds the parts that it hands on to the services.
class GuiInfo : public Component {
    BOOST_DESCRIBE_CLASS(GuiInfo, (Component), (mainMenu, testMarker, msgBox, loadingPopup), (), ())

public:
    Ref<MainMenu> mainMenu;
    Ref<TestMarker> testMarker;
    Ref<MessageBoxBehaviour> msgBox;
    Ref<SceneObject> loadingPopup;
};

}  // namespace hearth
