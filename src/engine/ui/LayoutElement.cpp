/*
 * Lays an element's own numbers over a wish that came from elsewhere, for one axis at a time; a
 * negative number leaves that part as it came, while zero replaces it.
 */
#include "engine/ui/LayoutElement.h"

namespace hearth {

LayoutWish LayoutElement::Over(LayoutWish wish, Axis axis) const {
    const bool isWidth = axis == Axis::Horizontal;
    const float min = isWidth ? minWidth_ : minHeight_, preferred = isWidth ? preferredWidth_ : preferredHeight_,
                flexible = isWidth ? flexibleWidth_ : flexibleHeight_;
    if (min >= 0) wish.min = min;
    if (preferred >= 0) wish.preferred = preferred;
    if (flexible >= 0) wish.flexible = flexible;
    return wish;
}

}  // namespace hearth
