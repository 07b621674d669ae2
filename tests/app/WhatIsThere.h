#pragma once

#include <string>

#include "data/model/PlayerProfile.h"
#include "engine/base/Text.h"

namespace hearth {

// All that the player has and that time alone doesn't change: a line for each item and each counter.
inline std::string WhatIsThere(const PlayerProfile& player) {
    std::string text = Format("level {0}, experience {1}, stars {2}, credits {3}\n", player.Level(), player.Exp(),
                              player.Stars(), player.Credits());
    const auto add = [&](std::string_view where, const GridCells& cells) {
        for (std::size_t i = 0; i < cells.size(); ++i)
            if (const Shared<GridItem>& item = cells[i])
                text += Format("{0} {1}: {2} {3}{4}{5}\n", where, i, item->ItemRes->Key(), item->uid,
                               item->isLocked ? " webbed" : "", item->isHidden ? " hidden" : "");
    };
    add("cell", player.mergeGrid);
    add("inventory", player.inventory);
    add("inbox", player.inbox);
    add("bubble", player.bubbles);
    return text;
}

}  // namespace hearth
