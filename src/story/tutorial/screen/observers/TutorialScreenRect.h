#pragma once

#include "engine/scene/Transform.h"

namespace hearth {

// Notices when the screen takes another shape: then everything on it is about to move.
class TutorialScreenRect {
public:
    void Tick();
    bool Changed = false;  // since the last frame

private:
    Box last_;
};

}  // namespace hearth
