#include "location/scene/IsoPositionResolver.h"

#include "engine/base/Text.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/world/IsoObject.h"
#include "engine/world/IsoWorld.h"

namespace hearth {

std::optional<Vector3> IsoPositionResolver::GetIsoPosition(const Ref<SceneObject>& object) {
    if (!object) return std::nullopt;
    if (const Ref<IsoObject> box = object->GetAbove<IsoObject>()) return GetIsoBoxPoint(*box);
    const Ref<IsoWorld> world = object->GetAbove<IsoWorld>();
    if (!world) return std::nullopt;
    return world->ToPlace(object->GetTransform().Position().Flat(), 0);
}

Vector3 IsoPositionResolver::GetIsoBoxPoint(const IsoObject& object) {
    return object.Size().Flat() == Vector2{1, 1} ? object.Corner() : object.Middle();
}

std::optional<float> IsoPositionResolver::GetIsoHeight(const Ref<SceneObject>& object) {
    const std::optional<Vector3> place = GetIsoPosition(object);
    return place ? std::optional(place->z) : std::nullopt;
}

std::string IsoPositionResolver::ToText(Vector3 place) {
    return Format("({0}, {1}, {2})", place.x, place.y, place.z);
}

}  // namespace hearth
