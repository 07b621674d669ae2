#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace hearth {

// The simplest cell: a picture, a word and something to tap. Each of them may be missing.
class CommonCell : public Component {
    BOOST_DESCRIBE_CLASS(CommonCell, (Component), (Icon, Label, Button), (), ())

public:
    Ref<Image> Icon;
    Ref<Text> Label;
    Ref<hearth::Button> Button;

    // In place of any earlier one.
    void SetListener(Action onClick);
};

}  // namespace hearth
