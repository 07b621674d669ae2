#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/ui/Text.h"

namespace hearth {

// Bends a text along an ellipse whose middle is the text's pivot: `a` half as wide, `b` half as high, in canvas units.
class WarpText : public Component {
    BOOST_DESCRIBE_CLASS(WarpText, (Component), (tmpText, a, b), (), ())

public:
    Ref<Text> tmpText;  // from the start the one on its object
    float a = 0.01f, b = 0.01f;

    // After the text has changed. Happens by itself before the next frame is drawn.
    void Apply() { WarpCharacters(); }
    void WarpCharacters();

protected:
    void OnBuilt() override;
    void OnEnabled() override { WarpCharacters(); }
    void OnLateFrame() override;

private:
    Vector2 bentCorner_;  // of the last letter: shows whether the letters were set anew since then
};

}  // namespace hearth
