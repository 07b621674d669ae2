#pragma once

#include "engine/base/Color.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

// An edge around the letters of the text on its object, in place of the one that the text's style has. Can be switched.
class Outline final : public Component {
    BOOST_DESCRIBE_CLASS(Outline, (Component), (width, color), (), ())

public:
    float width = 0.08f;  // share of the letters' size
    Color color{0, 0, 0, 1};
};

}  // namespace hearth
