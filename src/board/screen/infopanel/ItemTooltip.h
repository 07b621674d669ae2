#pragma once

#include <string>

#include "data/model/GridItem.h"

namespace hearth {

// What the bubble beside the selected item says about it.
struct ItemTooltip {
    std::string text;                    // empty: there is nothing to say
    Shared<const ItemResource> picture;  // shown under the words; mostly none

    static ItemTooltip For(const GridItem& item);
};

}  // namespace hearth
