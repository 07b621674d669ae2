#pragma once

#include "engine/frame/Routine.h"
#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

// Plays an effect in its place again and again, with pauses that are never quite the same: a glint on a window. Its
// particles have playsAtOnce="no".
class VfxLooping : public Component {
    BOOST_DESCRIBE_CLASS(VfxLooping, (Component), (particleObject, minCycleTime, maxCycleTime, offsetTime), (), ())

public:
    Ref<SceneObject> particleObject;
    float minCycleTime = 2, maxCycleTime = 4, offsetTime = 0;

protected:
    void OnEnabled() override;
    void OnDisabled() override { StopRoutines(); }

private:
    Routine Replay();
};

}  // namespace hearth
