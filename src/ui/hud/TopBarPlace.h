#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

// Shows the top bar where it stands: a window that wants to show it has such an object. There is one bar only, so of
// those that are switched on the newest has it; when that one goes, the one before gets it back, and at last the home.
class TopBarPlace : public Component {
    BOOST_DESCRIBE_CLASS(TopBarPlace, (Component), (), (), ())

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};

}  // namespace hearth
