#pragma once

#include "location/paths/JumpPointFinder.h"
#include "location/walking/NavGridSurface.h"
#include "location/walking/NavigationMethod.h"

namespace hearth {

// Over the grid of one surface. A place that is blocked stands for the nearest one that isn't: the way then ends there.
// On a surface without any free cell there is no way, and the log says so.
class SurfaceNavigationMethod final : public INavigationMethod {
public:
    explicit SurfaceNavigationMethod(NavGridSurface& surface);

    NavGridPath CalculatePath(Vector3 from, Vector3 to, float budget) override;
    bool PathExists(Vector3 from, Vector3 to, float budget) override;
    std::string ToString() const override;

private:
    struct Ends {
        Cell& start;
        Cell& goal;
    };
    std::optional<Ends> ResolveCells(Vector3 from, Vector3 to) const;
    bool HasLineOfSight(const Ends& ends) const;
    NavGridPath BuildPath(Vector3 from, Vector3 to, const CellPath& cells) const;

    Ref<NavGridSurface> surface_;
    std::unique_ptr<IPathFinder> finder_;
    CellPath found_, straightened_;  // used again by every query
};

}  // namespace hearth
