#pragma once

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
#include <cstdint>

#include "engine/base/Vector.h"
#include "location/walking/NavGridSurface.h"

namespace hearth {

// People walk over a warp as over any other link; a GridSurfacesSystem may leave warps out.
enum class LinkPathAction : std::int32_t { None, Warp };
BOOST_DESCRIBE_ENUM(LinkPathAction, None, Warp)

// A door, a step, a stair: a point of one surface and a point of another between which people pass. Both points are
// counted from the lowest corner of their surface.
struct NavGridLink {
    bool enabled = true;  // kept for those who draw a home: routes lead over every link
    Ref<NavGridSurface> startSurface, endSurface;
    Vector2 startPoint, endPoint;
    float costModifier = -1;  // above 0 it stretches the link's length
    bool bidirectional = true;
    // Looked at again for every route. If its ends are blocked when the routes are first made, it stays out of them.
    bool dynamic = false;
    LinkPathAction pathAction = LinkPathAction::None;

    Vector3 IsoStartPosWorld() const { return PointOn(startSurface, startPoint); }
    Vector3 IsoEndPosWorld() const { return PointOn(endSurface, endPoint); }
    // Throws for a link that leads one way only.
    NavGridLink Reversed() const;

private:
    static Vector3 PointOn(const Ref<NavGridSurface>& surface, Vector2 point) {
        return surface ? surface->IsoOrigin() + point : Vector3();
    }
};
BOOST_DESCRIBE_STRUCT(NavGridLink, (),
                      (enabled, startSurface, endSurface, startPoint, endPoint, costModifier, bidirectional, dynamic,
                       pathAction))

}  // namespace hearth
