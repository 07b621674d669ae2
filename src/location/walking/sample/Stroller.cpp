/*
 * Sets the next station as target whenever the walker has none; next_ moves on at once and wraps,
 * so of three stations 2 leads to 0.
 */
#include "location/walking/sample/Stroller.h"

#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "location/walking/AbstractNavigation.h"

namespace hearth {

HEARTHFOLD_COMPONENT(Stroller);

void Stroller::OnFrame() {
    const Ref<AbstractNavigation> legs = Object().Get<AbstractNavigation>();
    if (stations_.empty() || legs->TargetPoint()) return;
    legs->SetTargetPoint(stations_[next_]);
    next_ = (next_ + 1) % stations_.size();
}

}  // namespace hearth
