#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

// Marks what takes taps beyond its picture, for whoever edits a layout. It does nothing.
class RaycastPaddingHelper : public Component {
    BOOST_DESCRIBE_CLASS(RaycastPaddingHelper, (Component), (), (), ())
};

}  // namespace hearth
