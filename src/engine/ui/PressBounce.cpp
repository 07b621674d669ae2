/*
 * On a press, punches the object's scale inwards by depth_, unless the press is mistaken or the
 * object's Control isn't interactable.
 */
#include "engine/ui/PressBounce.h"

#include "engine/scene/SceneObject.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/Control.h"

namespace hearth {

void PressBounce::OnPointerDown(const PointerEvent& event) {
    const Ref<Control> control = Object().Get<Control>();
    if (event.isMistaken || (control && !control->IsInteractable())) return;
    PunchScale(GetTransform(), {-depth_, -depth_}, 0.25, 6, 0.4f).Unscaled().Start();
}

}  // namespace hearth
