#pragma once

#include "data/resources/ItemResource.h"

namespace hearth {

// Coins, energy or experience lying on the board: what it gives is in its guaranteed items, "CREDITS:5".
struct CurrencyItemResource : ItemResource {
    using ItemResource::ItemResource;
    void Initialise(const ItemTable& items) override;

    // What a tap will bring, for the player; empty for kinds that need no explanation.
    std::string TooltipText() const;

    std::vector<AssetKind> useDoubleTap;  // kinds that one tap only selects
};

}  // namespace hearth
