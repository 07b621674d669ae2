/*
 * Places a hit box from its IsoObject's corner and size, read anew at each call, so that it
 * follows when the object moves.
 */
#include "engine/world/IsoBox.h"

#include "engine/scene/SceneObject.h"
#include "engine/world/IsoObject.h"

namespace hearth {

Box3 IsoBox::Bounds() const {
    const Ref<IsoObject> object = Object().GetAbove<IsoObject>();
    if (!object) return {};
    return {object->Corner() + offset_, extent_ == Vector3() ? object->Size() : extent_};
}

void IsoBox::SetBox(const Box3& fromCorner) {
    offset_ = fromCorner.min;
    extent_ = fromCorner.size;
}

}  // namespace hearth
