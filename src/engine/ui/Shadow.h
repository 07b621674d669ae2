#pragma once

#include "engine/base/Color.h"
#include "engine/base/Vector.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

// A shadow under the letters of the text on its object, in place of the one that the text's style has. Can be switched.
class Shadow final : public Component {
    BOOST_DESCRIBE_CLASS(Shadow, (Component), (offset, color), (), ())

public:
    Vector2 offset{0, -0.08f};  // shares of the letters' size
    Color color{0, 0, 0, 0.5f};
};

}  // namespace hearth
