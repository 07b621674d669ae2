#pragma once

#include "engine/ui/Toggle.h"

namespace hearth {

class Image;
class Text;

// A toggle with one picture while it is on and another one while it is off; and words, if the layout has them.
class MergeToggle : public Toggle {
    BOOST_DESCRIBE_CLASS(MergeToggle, (Toggle), (onImage, offImage, onTmp, offTmp), (), ())

public:
    Ref<Image> onImage, offImage;
    Ref<Text> onTmp, offTmp;

    // From now on the pictures follow what the player does.
    void Init() { Switched.AddOnce(this, &MergeToggle::SetValue); }
    // Only how it looks.
    void SetValue(bool on);
};

}  // namespace hearth
