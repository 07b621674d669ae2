#pragma once

#include <map>

#include "location/walking/HighLevelGraph.h"

namespace hearth {

// Plans which surfaces and links somebody crosses. It stands as long as no surface is switched on that it doesn't know;
// one that was switched off costs too much from then on.
class HighLevelFinder {
public:
    using Surfaces = std::vector<Ref<NavGridSurface>>;
    using Plan = std::vector<HighLevelStep>;

    HighLevelFinder(const Surfaces& validSurfaces, const std::vector<NavGridLink>& links,
                    IHighLevelCostProvider& costs);

    bool HasSurfacesChanged(const Surfaces& validSurfaces) const;

    // Walks and links in turns, from a walk on the start's surface to one on the goal's. None when there is no way.
    std::optional<Plan> TryFindPlan(Vector3 from, NavGridSurface& fromSurface, Vector3 to,
                                    NavGridSurface& toSurface) const;

    std::string GetStats() const;

private:
    // The nodes of the links' ends that lie on a surface; none for one without links.
    const std::vector<int>* TryGetSurfaceVertices(const NavGridSurface& surface) const;

    HighLevelGraph graph_;
    std::map<int, std::vector<int>> surfaceVertices_;  // by the surface's id
    Surfaces knownSurfaces_;
};

}  // namespace hearth
