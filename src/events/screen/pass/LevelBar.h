#pragma once

#include "engine/scene/SceneObject.h"
#include "events/screen/PointsBar.h"

namespace hearth {

// The same for a pass, with the level that the player works for. Beyond the last one a chest takes its place.
class LevelBar : public PointsBar {
    BOOST_DESCRIBE_CLASS(LevelBar, (PointsBar), (level, heartImage, chestImage), (), ())

public:
    Ref<Text> level;
    Ref<SceneObject> heartImage, chestImage;  // under the level's number, and in its place

    void ShowLevel(int boardId, int reached, int points);
    // There is nothing left to work for.
    void ShowCompleted();
    void ShowNothing();
};

}  // namespace hearth
