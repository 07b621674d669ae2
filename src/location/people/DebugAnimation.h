#pragma once

#include <string>

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

// For looking at what somebody can do: put it into their layout, and they do the named reaction again and again, and
// nothing else of their own accord. `./play --look` gives it to whoever is shown alone.
//
//     <Object template="katy"><with.DebugAnimation play="Cheer"/></Object>
class DebugAnimation final : public Component {
    BOOST_DESCRIBE_CLASS(DebugAnimation, (Component), (), (), (play_))

public:
    // The next one of all that they can do, also of those that are never used. Answers its name.
    const std::string& PlayNext();

protected:
    void OnStart() override;
    void OnFrame() override;

private:
    std::string play_;  // none: they stand still
};

}  // namespace hearth
