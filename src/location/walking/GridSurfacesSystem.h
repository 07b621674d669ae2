#pragma once

#include "location/walking/HighLevelFinder.h"
#include "location/walking/NavigationMethod.h"

namespace hearth {

// Where people can walk in the home: its surfaces and the links between them. Of surfaces that lie over each other the
// first one in the list counts. Only those that are active and enabled take part: a room opens when its surface is
// switched on.
//
//     <GridSurfacesSystem surfaces="#Hall #Kitchen #Garden">
//         <surfaceLinks>
//             <link startSurface="#Hall" startPoint="6,9" endSurface="#Kitchen" endPoint="6,0"/>
class GridSurfacesSystem final : public Component, public IHighLevelCostProvider {
    BOOST_DESCRIBE_CLASS(GridSurfacesSystem, (Component), (), (), (surfaces_, surfaceLinks_, warpLinksSupported_))

public:
    using Surfaces = HighLevelFinder::Surfaces;

    // The home's; none while there is no active one.
    static Ref<GridSurfacesSystem> Instance();

    Surfaces ValidSurfaces() const;
    Ref<NavGridSurface> ResolveSurface(Vector3 place) const;
    // The same when it is one of the allowed surfaces; an empty list allows all. `found` tells whether there is any
    // surface at that place.
    Ref<NavGridSurface> ResolveAvailableSurface(Vector3 place, const Surfaces& allowedSurfaces, bool& found) const;

    // Looks anew at what stands in the way. While the home is hidden it only remembers to do so when it is seen again.
    void Rebuild();

    NavigationMethodPtr GetNavigationMethod(Vector3 from, Vector3 to);

protected:
    void OnBuilt() override;
    void OnEnabled() override;

private:
    std::optional<float> TryGetSurfaceCost(NavGridSurface& surface, Vector3 from, Vector3 to) override;
    std::optional<float> TryGetLinkCost(const NavGridLink& link) override;
    bool IsUsable(const NavGridLink& link) const;

    void EnsureHighLevelFinder();
    const NavigationMethodPtr& GetSurfaceMethod(NavGridSurface& surface);
    NavigationMethodPtr UnrollPlan(const HighLevelFinder::Plan& plan, NavigationMethodPtr method);

    Surfaces surfaces_;
    std::vector<NavGridLink> surfaceLinks_;
    bool warpLinksSupported_ = true;

    std::optional<HighLevelFinder> finder_;
    std::map<int, NavigationMethodPtr> surfaceMethods_;  // by the surface's id
    bool awaitsRebuild_ = false;
};

}  // namespace hearth
