#pragma once

#include "engine/record/Record.h"

namespace hearth {

enum class Axis { Horizontal, Vertical };
BOOST_DESCRIBE_ENUM(Axis, Horizontal, Vertical)

// How much room something wants from the layout around it. `flexible` is its share of the room that is left over.
struct LayoutWish {
    float min = 0, preferred = 0, flexible = 0;
};

// A component that has such a wish: texts, images, layout groups, LayoutElement.
class ILayoutWish {
public:
    // The height may depend on the width that the rectangle has by then.
    virtual LayoutWish WishFor(Axis axis) const = 0;

protected:
    ~ILayoutWish() = default;
};

}  // namespace hearth
