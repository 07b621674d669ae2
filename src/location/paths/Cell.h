#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "core/collections/PriorityQueue.h"

namespace hearth {

// A square of a grid. It also holds what the search under way knows of it: `g`, the way from the start, and `h`, the
// estimate of what is left. Both are undefined (-1) until the search has come by.
class Cell : public PriorityQueueNode<float> {
public:
    std::int16_t x, y;
    bool walkable;
    bool closed = false;     // the search has finished with it
    Cell* parent = nullptr;  // the one before it on the best way known

    // Throws ArgumentError for a place beyond 32767.
    Cell(int x, int y, bool walkable = true);

    bool HasG() const { return g_ >= 0; }
    bool HasH() const { return h_ >= 0; }
    bool HasGAndH() const { return HasG() && HasH(); }
    // Undefined costs cannot be read, and negative ones not be written: both throw.
    float G() const { return HasG() ? g_ : ThrowUndefined("g"); }
    float H() const { return HasH() ? h_ : ThrowUndefined("h"); }
    float F() const { return G() + H(); }
    void SetG(float value) { g_ = Checked(value); }
    void SetH(float value) { h_ = Checked(value); }
    void Reset() {
        g_ = h_ = -1;
        closed = false;
        parent = nullptr;
    }

    void MakeWalkable() { walkable = true; }
    bool IsAt(std::int16_t otherX, std::int16_t otherY) const { return x == otherX && y == otherY; }
    bool SamePosition(const Cell& other) const { return IsAt(other.x, other.y); }
    // One of the eight around it.
    bool IsNeighbour(const Cell& other) const;

    friend bool operator==(const Cell& a, const Cell& b) { return a.SamePosition(b); }
    // "[3,4:+]", or with a minus when it is blocked.
    std::string ToString() const;

private:
    static float Checked(float cost);
    [[noreturn]] float ThrowUndefined(const char* cost) const;

    float g_ = -1, h_ = -1;
};

}  // namespace hearth

template <>
struct std::hash<hearth::Cell> {
    std::size_t operator()(const hearth::Cell& cell) const {
        return std::hash<std::int16_t>()(cell.x) * 397 ^ std::hash<std::int16_t>()(cell.y);
    }
};
