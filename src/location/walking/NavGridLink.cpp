/*
 * Turns a two-way link round in a copy, which keeps cost and flags; a one-way link throws.
 */
#include "location/walking/NavGridLink.h"

#include "engine/base/Error.h"
#include "engine/record/ImplementRecord.h"

namespace hearth {

IMPLEMENT_RECORD(NavGridLink)

NavGridLink NavGridLink::Reversed() const {
    if (!bidirectional) throw Error("Link is not bidirectional");
    NavGridLink reversed = *this;
    // Surface and point change sides together, since each point is counted from its own surface.
    std::swap(reversed.startSurface, reversed.endSurface);
    std::swap(reversed.startPoint, reversed.endPoint);
    return reversed;
}

}  // namespace hearth
