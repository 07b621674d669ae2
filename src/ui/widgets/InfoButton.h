#pragma once

#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

// Beside an info button: a layout lets it shine to draw the eye, onChange="#Info.SetEffects".
class InfoButton : public Component {
    BOOST_DESCRIBE_CLASS(InfoButton, (Component), (circleEffect, glowEffect, SetEffects), (), ())

public:
    Ref<SceneObject> circleEffect, glowEffect;

    void SetEffects(bool areOn) {
        circleEffect->SetActive(areOn);
        glowEffect->SetActive(areOn);
    }
};

}  // namespace hearth
