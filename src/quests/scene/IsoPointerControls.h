#pragma once

#include "location/walking/GridSurfacesSystem.h"
#include "location/walking/PointerControls.h"

namespace hearth {

class SceneQuestManager;

// Taps in the home: on the marker of a quest they open it, on the ground they send Katy there.
class IsoPointerControls final : public PointerControls {
    BOOST_DESCRIBE_CLASS(IsoPointerControls, (PointerControls), (), (), (surfaces_, markers_))

protected:
    std::optional<Vector3> TryGetGroundPoint() override;

private:
    Ref<GridSurfacesSystem> surfaces_;
    Ref<SceneQuestManager> markers_;
};

}  // namespace hearth
