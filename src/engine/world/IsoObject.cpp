#include "engine/world/IsoObject.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Image.h"
#include "engine/world/IsoWorld.h"

namespace hearth {

namespace {

constexpr float PictureMargin = 4;  // for the lines of what stands at its lower edge

}  // namespace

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

void IsoObject::SetSorted(bool isSorted) {
    isSorted_ = isSorted;
    PutInPlace();
}

void IsoObject::PutInPlace() {
    if (const Ref<Image> picture = Object().Get<Image>()) {
        const float ground = (box_.x + box_.y) * IsoWorld::AlongX.y;  // from its nearest corner up to the farthest
        picture->Rect().SetPivot({0.5f, (PictureMargin + ground / 2) / std::max(picture->Rect().Size().y, 1.0f)});
    }
    const Ref<IsoWorld> world = World();
    if (world && isSorted_) GetTransform().SetPosition(world->ToScene(Middle()));
}

}  // namespace hearth
