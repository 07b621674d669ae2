#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

// Shows of everything below only what lies inside of its own rectangle; nothing outside of it takes the pointer.
// Canvases with an order of their own step out of it.
class RectMask final : public Component {
    BOOST_DESCRIBE_CLASS(RectMask, (Component), (), (), ())
};

}  // namespace hearth
