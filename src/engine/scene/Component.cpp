/*
 * Turns a component's own switches into work for its object and the routine service. Enabling sets
 * the flag first and then lets SceneObject::Announce compare it with what the component was last
 * told. Destroy switches off, stops routines, retires and only then takes the component out of its
 * object's list.
 */
#include "engine/scene/Component.h"

#include <typeinfo>

#include "engine/base/TypeName.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"

namespace hearth {

Transform& Component::GetTransform() const {
    return object_->GetTransform();
}
RectTransform& Component::Rect() const {
    return object_->Rect();
}

void Component::SetEnabled(bool enabled) {
    if (isEnabled_ == enabled) return;
    isEnabled_ = enabled;
    if (object_) object_->Announce(*this);
}

bool Component::IsActiveAndEnabled() const {
    return isEnabled_ && !IsDestroyed() && object_ && object_->IsActive();
}

RoutineHandle Component::StartRoutine(Routine routine, Action onEnd) {
    return Routines::Get().Start(*this, std::move(routine), {.onEnd = std::move(onEnd)});
}

void Component::StopRoutines() {
    Routines::Get().StopAllOf(*this);
}

void Component::Destroy() {
    if (IsDestroyed()) return;
    SetEnabled(false);
    if (IsDestroyed()) return;  // its own OnDisabled did it
    Routines::Get().StopAllOf(*this);
    Retire();
    auto& components = object_->components_;
    for (auto place = components.begin(); place != components.end(); ++place) {
        if (place->get() != this) continue;
        // Destroy may be called from one of this component's own callbacks, so the scene keeps the
        // memory until FreeDestroyed runs.
        Scene::Get().destroyedComponents_.push_back(std::move(*place));
        components.erase(place);
        return;
    }
}

std::string Component::Path() const {
    return (object_ ? object_->Path() : "nowhere") + " (" + TypeName(typeid(*this)) + ")";
}

}  // namespace hearth
