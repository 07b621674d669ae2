/*
 * Tries a rectangle at the columns where the outline steps, takes the highest fit, the leftmost
 * among equals, and records its lower edge as the new outline.
 */
#include "engine/draw/Skyline.h"

#include <algorithm>

namespace hearth {

std::optional<Skyline::Place> Skyline::Take(int width, int height) {
    std::optional<Place> best;
    for (auto first = taken_.begin(); first != taken_.end() && first->first + width <= width_; ++first) {
        int y = 0;
        for (auto step = first; step != taken_.end() && step->first < first->first + width; ++step)
            y = std::max(y, step->second);
        if (y + height <= height_ && (!best || y < best->y)) best = {first->first, y};
    }
    if (!best) return std::nullopt;
    // `behind` is read before the erase, which may remove the step that still reaches past the
    // right end.
    const int end = best->x + width, behind = std::prev(taken_.upper_bound(end))->second;
    taken_.erase(taken_.lower_bound(best->x), taken_.lower_bound(end));
    taken_[best->x] = best->y + height;
    if (end < width_) taken_.try_emplace(end, behind);
    return best;
}

}  // namespace hearth
