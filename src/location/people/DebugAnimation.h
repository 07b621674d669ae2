#pragma once

#include <string>

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

// For looking at what somebody can do: put it into their layout, and they do the named reaction again and again, and
// nothing else of their own accord.
//
//     <Object template="katy"><with.DebugAnimation play="Cheer"/></Object>
class DebugAnimation final : public Component {
    BOOST_DESCRIBE_CLASS(DebugAnimation, (Component), (), (), (play_))

protected:
    void OnStart() override;
    void OnFrame() override;

private:
    std::string play_;
};

}  // namespace hearth
