#pragma once

#include <string_view>

#include "protocol/record/AwardRecords.h"

namespace hearth {

// What the game must know of a kind of award or price.
struct AssetKindInfo {
    bool hasCounter = false;                         // at the top of the screen
    bool isCounted = false;                          // there, or in the level's bar
    std::string_view icon;                           // as an award
    std::string_view priceIcon = "unknownCurrency";  // of a price; also exists greyed, with "_shaded" at its end
    std::string_view flight, landingSound;           // what is seen and heard on the way to its counter
    std::string_view itemHint;                       // the text about an item that holds it
};

AssetKindInfo InfoOf(AssetKind kind);

}  // namespace hearth
