#pragma once

#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/PointerEvents.h"

namespace hearth {

// On the dark area around a panel: a tap on it switches the panel's window off, without animation and without asking
// it.
class GuiCloseByClickingOutside : public Component, public IPointerClick {
    BOOST_DESCRIBE_CLASS(GuiCloseByClickingOutside, (Component), (guiObject, donNotClose), (), ())

public:
    Ref<SceneObject> guiObject;
    bool donNotClose = false;

    void OnPointerClick(const PointerEvent&) override {
        if (!donNotClose && guiObject) guiObject->SetActive(false);
    }
};

}  // namespace hearth
