#pragma once

#include <string>

#include "ui/widgets/BaseButton.h"

namespace hearth {

class Text;

// A button that also tells how far something is, "3/10", and shines when it is worth a tap.
class ImproveButton : public BaseButton {
    BOOST_DESCRIBE_CLASS(ImproveButton, (BaseButton), (counter, effect), (), ())

public:
    Ref<Text> counter;
    Ref<SceneObject> effect;

    void SetText(const std::string& text);
    void SetVisibleEffect(bool on) { effect->SetActive(on); }
};

}  // namespace hearth
