#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

// The short sounds are on as long as this component is active.
class SoundSwitch : public Component {
    BOOST_DESCRIBE_CLASS(SoundSwitch, (Component), (), (), ())

protected:
    void OnBuilt() override;
    void OnEnabled() override;
    void OnDisabled() override;
};

}  // namespace hearth
