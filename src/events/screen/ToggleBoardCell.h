#pragma once

#include <string>

#include "board/screen/BoardGuest.h"

namespace hearth {

class Image;
class SceneObject;
class Text;

// Among the orders under the board: leads to the board of the event that is running, and from there back.
class ToggleBoardCell : public BoardGuest {
    BOOST_DESCRIBE_CLASS(ToggleBoardCell, (BoardGuest), (OnClick, mainBoardIcon, eventBoardIcon, timer), (), ())

public:
    Ref<SceneObject> mainBoardIcon;  // the way that it leads
    Ref<Image> eventBoardIcon;
    Ref<Text> timer;

    // Seen while there is such an event.
    void Rebuild() override;
    void SetTime(const std::string& text);
    void OnClick();
};

}  // namespace hearth
