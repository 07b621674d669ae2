#include "location/scene/IsoPositionResolver.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/world/IsoObject.h"
#include "engine/world/IsoWorld.h"
#include "location/scene/IsoLayerMapping.h"

namespace hearth {

HEARTHFOLD_COMPONENT(IsoLayerMapping);

std::optional<Vector3> IsoPositionResolver::GetIsoPosition(const Ref<SceneObject>& object) {
    if (!object) return std::nullopt;
    if (const Ref<IsoObject> box = object->GetAbove<IsoObject>()) return GetIsoBoxPoint(*box);
    const Ref<IsoWorld> world = object->GetAbove<IsoWorld>();
    if (!world) return std::nullopt;
    const Ref<IsoLayerMapping> layer = object->GetAbove<IsoLayerMapping>();
    if (layer && !layer->sameHeightObject) {
        LogError("The IsoLayerMapping above \"" + object->Name() + "\" names nothing of the same height");
        return std::nullopt;
    }
    const float height = layer ? layer->sameHeightObject->Corner().z : 0;
    return world->ToPlace(object->GetTransform().Position().Flat(), height);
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
