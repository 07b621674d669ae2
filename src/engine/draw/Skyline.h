#pragma once

#include <map>
#include <optional>

namespace hearth {

// Puts rectangles of any sizes into a larger one, closely and one at a time. Each lies as far up as it can, on those
// that were there before it, so that only the outline of what is taken has to be known.
class Skyline {
public:
    Skyline(int width, int height) : width_(width), height_(height) {}

    struct Place {
        int x, y;  // of its upper left
    };
    // None when there is no room for it.
    std::optional<Place> Take(int width, int height);

private:
    int width_, height_;
    std::map<int, int> taken_{{0, 0}};  // how far down, from this column to the next one named
};

}  // namespace hearth
