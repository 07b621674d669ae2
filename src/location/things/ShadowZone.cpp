/*
 * Tints a list of objects grey or back, on a quest's call for a dynamic zone and on enabling for
 * the others.
 */
#include "location/things/ShadowZone.h"

#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"

namespace hearth {

HEARTHFOLD_COMPONENT(ShadowZone);

void ShadowZone::SetShadow(bool isOn) {
    if (type_ == ShadowZoneType::Dynamic) Apply(isOn);
}

void ShadowZone::OnEnabled() {
    if (type_ != ShadowZoneType::Dynamic) Apply(type_ == ShadowZoneType::StaticEnable);
}

void ShadowZone::Apply(bool isOn) const {
    // 108 of 255, about 0.42 for red, green and blue alike.
    constexpr float shade = 0x6c / 255.0f;
    for (const Ref<SceneObject>& object : objectsForShading_)
        if (object) object->GetOrAdd<CanvasGroup>()->SetTint(isOn ? Color{shade, shade, shade} : Color{});
}

}  // namespace hearth
