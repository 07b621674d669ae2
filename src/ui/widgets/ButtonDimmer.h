#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Outline.h"
#include "engine/ui/Shadow.h"

namespace hearth::ButtonDimmer {

// Puts a button to sleep or wakes it, and lets everything on it look like that. Its ground stays as it is.
inline void SetDimmed(Button& button, bool enabled) {
    SceneObject& object = button.Object();
    for (const Ref<Graphic>& graphic : object.GetAllBelow<Graphic>(true)) graphic->SetAlpha(enabled ? 1 : 0.3f);
    for (const Ref<Shadow>& shadow : object.GetAllBelow<Shadow>(true)) shadow->SetEnabled(enabled);
    for (const Ref<Outline>& outline : object.GetAllBelow<Outline>(true)) outline->SetEnabled(enabled);
    if (const Ref<Graphic> ground = button.TargetGraphic()) ground->SetAlpha(1);
    button.SetInteractable(enabled);
}

}  // namespace hearth::ButtonDimmer
