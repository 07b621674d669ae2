#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

// Knows whether the player is moving the view of the home with a finger: then nothing else may move it. Stands on what
// the camera follows.
class CameraMovementTracker : public Component {
    BOOST_DESCRIBE_CLASS(CameraMovementTracker, (Component), (), (), ())

public:
    bool IsDragging = false;

protected:
    void OnFrame() override;
};

}  // namespace hearth
