#pragma once

#include <string>

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class Image;
class SceneObject;
class Text;

// Among the orders under the board: leads to the board of the event that is running, and from there back.
class ToggleBoardCell : public Component {
    BOOST_DESCRIBE_CLASS(ToggleBoardCell, (Component), (OnClick, mainBoardIcon, eventBoardIcon, timer), (), ())

public:
    Ref<SceneObject> mainBoardIcon;  // the way that it leads
    Ref<Image> eventBoardIcon;
    Ref<Text> timer;

    // Seen while there is such an event.
    void Rebuild();
    void SetTime(const std::string& text);
    void OnClick();
};

}  // namespace hearth
