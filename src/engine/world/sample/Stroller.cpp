#include "engine/world/sample/Stroller.h"

#include <cmath>

#include "engine/animation/Animator.h"
#include "engine/base/Clock.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/world/IsoObject.h"

namespace hearth {

HEARTHFOLD_COMPONENT(Stroller);

void Stroller::OnFrame() {
    if (stations_.empty()) return;
    IsoObject& self = *Object().Get<IsoObject>();
    const Vector2 way = stations_[next_] - self.Corner().Flat();
    const float step = pace_ * static_cast<float>(Clock::Get().Step()), left = way.Length();
    if (left <= step) {
        next_ = (next_ + 1) % stations_.size();
        return;
    }
    const Vector2 heading = way / left;
    self.SetCorner(self.Corner() + heading * step);

    // It looks to the lower right by itself; going away it should show its back, which a sample can do without.
    const float side = heading.x - heading.y;
    if (const Ref<Animator> figure = Object().GetBelow<Animator>()) {
        figure->SetNumber("Speed", pace_);
        figure->SetNumber("Side", std::abs(side));
        figure->GetTransform().SetLocalScale({side < 0 ? -1.0f : 1.0f, 1, 1});
    }
}

}  // namespace hearth
