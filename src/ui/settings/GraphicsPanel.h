#pragma once

#include "engine/base/Event.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class Toggle;

// How much the machine has to draw: three switches of which one is on. What the player chose is kept between runs.
class GraphicsPanel : public Component {
    BOOST_DESCRIBE_CLASS(GraphicsPanel, (Component), (), (), (highGraphicsBtn_, mediumGraphicsBtn_, lowGraphicsBtn_))

public:
    bool High() const;
    bool Medium() const;
    bool Low() const;
    // After a choice was applied.
    Event<> GraphicsSettingsChanged;

    // Reads what the player chose. May be called again at any time.
    void Init();

private:
    void ReInitGraphicsSettings();

    Ref<Toggle> highGraphicsBtn_, mediumGraphicsBtn_, lowGraphicsBtn_;  // in one group
};

}  // namespace hearth
