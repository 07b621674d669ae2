#pragma once

#include "engine/ui/Button.h"

namespace hearth {

class Image;
class Outline;
class Shadow;
class Text;

// A button that wears another picture and other letters while it sleeps.
class MergeButton : public Button {
    BOOST_DESCRIBE_CLASS(MergeButton, (Button), (text, overlapText, overlapImage, shadow, outline), (), ())

public:
    Ref<Text> text, overlapText;  // the second one shows the words of the first
    Ref<Image> overlapImage;
    Ref<Shadow> shadow;
    Ref<Outline> outline;

    void SetInteractable(bool on);
};

}  // namespace hearth
