/*
 * Loads the game's own home layout, rebuilds its grids and probes the garden at whole coordinates,
 * so a change to the layout can fail this test without a change in the code.
 */
#include <gtest/gtest.h>

#include "engine/content/Instantiate.h"
#include "engine/content/Templates.h"
#include "engine/world/IsoObject.h"
#include "location/walking/GridSurfacesSystem.h"
#include "tests/engine/frame/TestEngine.h"

namespace hearth {
namespace {

// Whoever is sent there vanishes behind the walls.
TEST(HomeWays, DontLeadBehindTheHouse) {
    TestEngine test;
    const SceneObject& home = Instantiate(*Templates::Get().Find("home"));
    home.GetBelow<GridSurfacesSystem>()->Rebuild();
    NavGridSurface& garden = *home.Find("World/Ways/Garden")->Get<NavGridSurface>();
    const Box3 house = home.Find("World/Ways/House")->Get<IsoObject>()->Bounds();
    int walkable = 0;
    for (float x = -14; x < 28; ++x) {
        for (float y = -14; y < 21; ++y) {
            // With true, a blocked cell is returned as it is instead of the nearest free one.
            if (!garden.AdjustToCell({x, y}, true).walkable) continue;
            ++walkable;
            EXPECT_FALSE(x >= house.Max().x && y >= house.min.y) << x << ", " << y;
        }
    }
    // An empty or wholly blocked garden would pass the loop unnoticed.
    EXPECT_GT(walkable, 300);
}

}  // namespace
}  // namespace hearth
