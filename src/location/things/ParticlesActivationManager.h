#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class GraphicsPanel;

// Smoke, steam and the like are only there when the player's settings ask for more than the least.
class ParticlesActivationManager final : public Component {
    BOOST_DESCRIBE_CLASS(ParticlesActivationManager, (Component), (), (), (dependentParticles_))

protected:
    void OnFrame() override;

private:
    void Apply();

    Ref<SceneObject> dependentParticles_;
    Ref<GraphicsPanel> settings_;
};

}  // namespace hearth
