/*
 * Reads quest ids from a list with commas, keeping their order and any duplicates. A bad piece
 * costs only itself: "3,x,5" gives 3 and 5.
 */
#include "data/resources/CharacterWalkingRange.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace hearth {

std::vector<int> CharacterWalkingRange::ParseIds(std::string_view text) {
    std::vector<int> ids;
    if (text.empty()) return ids;
    for (const std::string_view piece : Split(text, ',')) {
        if (const auto id = ParseInt(piece))
            ids.push_back(*id);
        else
            LogWarning("Failed to parse value '" + std::string(piece) + "'!");
    }
    return ids;
}

}  // namespace hearth
