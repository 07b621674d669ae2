/*
 * Passes a change of the flag on to all controls below, since a control keeps its look until it is
 * refreshed.
 */
#include "engine/ui/CanvasGroup.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Control.h"

namespace hearth {

void CanvasGroup::SetInteractable(bool interactable) {
    if (isInteractable_ == interactable) return;
    isInteractable_ = interactable;
    TellControls();
}

void CanvasGroup::TellControls() {
    for (const Ref<Control>& control : Object().GetAllBelow<Control>())
        if (control) control->RefreshState();
}

}  // namespace hearth
