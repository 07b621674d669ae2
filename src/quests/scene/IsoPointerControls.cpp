/*
 * Gives a tap on a quest's marker precedence over the ground, and looks for a point to walk to
 * only when no marker was hit.
 */
#include "quests/scene/IsoPointerControls.h"

#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Input.h"
#include "quests/scene/QuestMarker.h"
#include "quests/scene/SceneQuestManager.h"

namespace hearth {

HEARTHFOLD_COMPONENT(IsoPointerControls);

std::optional<Vector3> IsoPointerControls::TryGetGroundPoint() {
    if (const Ref<QuestMarker> marker = markers_ ? markers_->MarkerAt(Input::Get().PointerPlace()) : nullptr) {
        // Even a tap that HandleClick ignores ends here, without a point.
        marker->HandleClick(true);
        return std::nullopt;
    }
    for (const Ref<NavGridSurface>& surface : surfaces_->ValidSurfaces())
        if (const std::optional<Vector3> point = PointOn(*surface->Object().Get<IsoBox>())) return point;
    return std::nullopt;
}

}  // namespace hearth
