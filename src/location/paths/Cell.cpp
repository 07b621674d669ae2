/*
 * Checks what is written into a cell: positions must fit 16 bits and costs must not be negative,
 * or an error is thrown.
 */
#include "location/paths/Cell.h"

#include <cstdlib>

#include "engine/base/Error.h"
#include "engine/base/Text.h"

namespace hearth {

namespace {

std::int16_t Coordinate(int value) {
    // 40000 would wrap to -25536, which differs from the input and so throws.
    const auto narrow = static_cast<std::int16_t>(value);
    if (narrow != value) throw ArgumentError(Format("a cell cannot lie at {0}", value));
    return narrow;
}

}  // namespace

Cell::Cell(int x, int y, bool walkable) : x(Coordinate(x)), y(Coordinate(y)), walkable(walkable) {}

bool Cell::IsNeighbour(const Cell& other) const {
    return std::abs(other.x - x) <= 1 && std::abs(other.y - y) <= 1 && !SamePosition(other);
}

std::string Cell::ToString() const {
    return Format("[{0},{1}:{2}]", x, y, walkable ? "+" : "-");
}

// A negative cost would read as undefined, since HasG and HasH test for 0 or more.
float Cell::Checked(float cost) {
    if (cost < 0) throw ArgumentError(Format("value {0} cannot be negative", cost));
    return cost;
}

float Cell::ThrowUndefined(const char* cost) const {
    throw Error(Format("{0} is undefined for {1}", cost, ToString()));
}

}  // namespace hearth
