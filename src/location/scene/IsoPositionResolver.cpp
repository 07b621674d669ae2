/*
 * Finds the place of a scene object in the isometric world by searching upwards from it. An
 * IsoObject gives the place from its own box. Otherwise the object's flat position is combined
 * with the height of the thing that an IsoLayerMapping names.
 */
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
    // A box above the object settles it, and a layer is then not asked for.
    if (const Ref<IsoObject> box = object->GetAbove<IsoObject>()) return GetIsoBoxPoint(*box);
    const Ref<IsoLayerMapping> layer = object->GetAbove<IsoLayerMapping>();
    const Ref<IsoWorld> world = object->GetAbove<IsoWorld>();
    // A missing layer and a layer without its height object are logged; a missing world gives none
    // without a message.
    if (!layer)
        LogError("IsoLayerMapping component not found among the parents of the object " + object->Name() + ".");
    else if (!layer->sameHeightObject)
        LogError(
            Format("In IsoLayerMapping component (name = {0}, resolvable object = {1}), SameHeightObject field is "
                   "not set.",
                   layer->Object().Name(), object->Name()));
    else if (world)
        return world->ToPlace(object->GetTransform().Position().Flat(), layer->sameHeightObject->Corner().z);
    return std::nullopt;
}

Vector3 IsoPositionResolver::GetIsoBoxPoint(const IsoObject& object) {
    return object.Size().Flat() == Vector2{1, 1} ? object.Corner() : object.Middle();
}

std::optional<float> IsoPositionResolver::GetIsoHeight(const Ref<SceneObject>& object) {
    Ref<IsoObject> box = object->GetAbove<IsoObject>();
    // The layer only steps in where there is no box. If it names no object, the box stays empty
    // and the height is none. The object itself must be set, as it is used without a check.
    if (const Ref<IsoLayerMapping> layer = object->GetAbove<IsoLayerMapping>(); !box && layer)
        box = layer->sameHeightObject;
    return box ? std::optional(box->Corner().z) : std::nullopt;
}

std::string IsoPositionResolver::ToText(Vector3 place) {
    return Format("({0}, {1}, {2})", place.x, place.y, place.z);
}

}  // namespace hearth
