#include "engine/world/IsoObject.h"

#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/world/IsoWorld.h"

namespace hearth {

Ref<IsoWorld> IsoObject::World() const {
    return Object().GetAbove<IsoWorld>();
}

void IsoObject::SetCorner(Vector3 place) {
    corner_ = place;
    PutInPlace();
}

void IsoObject::SetSize(Vector3 size) {
    box_ = size;
    PutInPlace();
}

void IsoObject::SetOrder(int order) {
    order_ = order;
}

void IsoObject::SetSorted(bool isSorted) {
    isSorted_ = isSorted;
    PutInPlace();
}

void IsoObject::PutInPlace() {
    const Ref<IsoWorld> world = World();
    if (world && isSorted_) GetTransform().SetPosition(world->ToScene(Middle()));
}

}  // namespace hearth
