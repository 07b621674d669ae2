#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class Image;

// Among the orders, while there is a photo in the diary that the player hasn't looked at: leads there, and afterwards
// back to the board.
class PhotoTaskCell : public Component {
    BOOST_DESCRIBE_CLASS(PhotoTaskCell, (Component), (OnClick, photo), (), ())

public:
    Ref<Image> photo;

    void Rebuild();
    void OnClick();
};

}  // namespace hearth
