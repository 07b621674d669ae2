/*
 * Checks where tiles end up in the scene when they take their extent from the box of their object,
 * from their own first cell and number of cells, or from the latter without any object. One layout
 * holds the five cases, and the bounds of each are compared with the scene heights of its lowest
 * and highest place.
 */
#include "engine/world/Tiles.h"

#include <gtest/gtest.h>

#include "engine/content/Instantiate.h"
#include "engine/content/Templates.h"
#include "engine/frame/Engine.h"
#include "engine/scene/Transform.h"
#include "engine/world/IsoObject.h"
#include "engine/world/IsoWorld.h"

namespace hearth {

TEST(Tiles, CoverTheSideOfABoxOrLieWhereTheySay) {
    Engine engine;
    Mistakes mistakes;
    const Ref<SceneObject> layout = Templates::Get().Read("room", R"(
        <IsoWorld rect="no">
            <IsoObject.Tiles corner="0,21,0" box="12,0.4,5" lies="AlongX"/>
            <IsoObject.Tiles corner="24,10,0" box="0.4,11,5" lies="AlongY"/>
            <IsoObject.Tiles corner="2,-4,-1" box="8,4,1"/>
            <IsoObject corner="0,21,0" box="12,0.4,5"><Tiles lies="AlongX" from="1,0,2" cells="2,3"/></IsoObject>
            <Tiles from="3,2,0" cells="5,4"/>
        </IsoWorld>)",
                                                          mistakes);
    ASSERT_TRUE(mistakes.All().empty());
    const Ref<IsoWorld> world = Instantiate(*layout).Get<IsoWorld>();
    // In the order of the layout. The third box starts at z -1 and is 1 high, so its tiles lie on
    // top at 0. The fourth starts at (0,21,0) + (1,0,2) and spans 2 by 3 cells, which ends at
    // (3,21,5).
    const std::pair<Vector3, Vector3> lowestAndHighest[] = {{{0, 21, 0}, {12, 21, 5}},
                                                            {{24, 10, 0}, {24, 21, 5}},
                                                            {{2, -4, 0}, {10, 0, 0}},
                                                            {{1, 21, 2}, {3, 21, 5}},
                                                            {{3, 2, 0}, {8, 6, 0}}};
    for (std::size_t i = 0; i < std::size(lowestAndHighest); ++i) {
        // The tiles may sit on the child itself, as in the last case.
        const Ref<Tiles> tiles = world->Object().Children()[i]->GetBelow<Tiles>();
        const Box bounds = tiles->Bounds().Moved(tiles->GetTransform().WorldMatrix());
        // The pictures may differ from the exact places by up to 4.
        EXPECT_NEAR(bounds.min.y, world->ToScene(lowestAndHighest[i].first).y, 4) << i;
        EXPECT_NEAR(bounds.Max().y, world->ToScene(lowestAndHighest[i].second).y, 4) << i;
    }
}

}  // namespace hearth
