/*
 * Checks how a surface turns the things standing in it into a grid of free and blocked cells, and
 * how places are matched to cells and surfaces. A grid is a snapshot: furniture that changes later
 * shows in it after a rebuild, so the tests compare the state before and after one. Rooms come
 * from SmallHome, with further things passed in as XML.
 */
#include <gtest/gtest.h>

#include "tests/location/paths/DrawnGrid.h"
#include "tests/location/walking/SmallHome.h"

namespace hearth {
namespace {

using Rows = std::vector<std::string>;

// The lamp begins at the room's top, the rug has no height, the marker is a trigger, Tommy is on
// layer 8 and Gone is inactive, so none of them blocks a cell. The table blocks one cell, after
// the box of its child, and not the four of its own.
TEST(NavGridSurface, IsBlockedByWhatStandsOnIt) {
    SmallHome home(R"(
        <IsoObject.IsoBox name="Room" corner="40,0,0" box="10.2,4,3"><with.NavGridSurface/></IsoObject.IsoBox>
        <IsoObject name="Cupboard" corner="41,1,0" box="1,1,2"/>
        <IsoObject name="Lamp" corner="43,0,3" box="1,1,1"/>
        <IsoObject name="Rug" corner="43,0,0" box="2,2,0"/>
        <IsoObject name="Chair" corner="45.04,2,0" box="1,1,1"/>
        <IsoObject.IsoBox name="Marker" corner="47,1,0" box="1,1,2" isTrigger="yes"/>
        <IsoObject name="Table" corner="47,2,0" box="2,2,1"><Object><with.IsoBox extent="1,1,1"/></Object></IsoObject>
        <IsoObject name="Tommy" layer="8" corner="48,0,0" box="1,1,4"/>
        <IsoObject name="Gone" active="no" corner="49,0,0" box="1,1,4"/>)");
    // The highest y is drawn first, so the cupboard at y 1 is in the third row. A width of 10.2 is
    // rounded up to 11 columns.
    const Rows furnished = {"...........",  //
                            ".....#.#...",  // the chair reaches over into the next cell, but only a little
                            ".#.........",  //
                            "..........."};
    NavGridSurface& room = home.Surface("Room");
    EXPECT_EQ(furnished, Drawn(room.GetGrid()));
    home.root->Find("Cupboard")->SetActive(false);
    EXPECT_EQ(furnished, Drawn(room.GetGrid()));
    room.RebuildGrid();
    EXPECT_TRUE(room.GetGrid().IsWalkable(1, 1));
}

TEST(NavGridSurface, KnowsItsHeightAndTheNearestFreeCell) {
    SmallHome home;
    NavGridSurface& hall = home.Surface("Hall");
    // The floor allows for a tiny rounding error and the top at 4 still belongs to the room, but
    // the far side at x 8 doesn't.
    for (const auto& [place, isInside] : {std::pair(Vector3(0, 0, -0.000005f), true),
                                          {Vector3(0, 0, -0.1f), false},
                                          {Vector3(7.9f, 7.9f, 4), true},
                                          {Vector3(1, 1, 4.01f), false},
                                          {Vector3(8, 1, 0), false},
                                          {Vector3(-0.1f, 1, 0), false}})
        EXPECT_EQ(isInside, hall.IsInBounds(place)) << place.x << ' ' << place.y << ' ' << place.z;
    const auto nearest = [&](Vector2 place) { return hall.AdjustToCell(place, false).ToString(); };
    // The corner 3,5 is about 0.92 away and 3,3 about 1.12. Measured to the middle of the cells,
    // 3,3 would win.
    EXPECT_EQ("[3,5:+]", nearest({3.2f, 4.1f})) << "what counts is the way to a cell's lowest corner";
    EXPECT_EQ("[6,4:+]", nearest({5.4f, 4.1f}));
    EXPECT_EQ("[0,0:+]", nearest({-5, -5}));
    // Here the cell under the place is kept although the wall blocks it.
    EXPECT_EQ("[3,4:-]", hall.AdjustToCell({3.2f, 4.3f}, true).ToString());
    EXPECT_THROW(home.Surface("Cellar").AdjustToCell({21, 1}, false), ArgumentError);
}

TEST(GridSurfacesSystem, FindsTheSurfaceUnderAPlace) {
    SmallHome home;
    const Ref<NavGridSurface> hall = &home.Surface("Hall"), kitchen = &home.Surface("Kitchen");
    EXPECT_EQ(hall, home.system->ResolveSurface({1, 1, 0}));
    EXPECT_EQ(nullptr, home.system->ResolveSurface({1, 9, 0}));
    bool found = false;
    // The hall lies there but isn't in the list: found tells this case from a place without a
    // surface.
    EXPECT_EQ(nullptr, home.system->ResolveAvailableSurface({1, 1, 0}, {kitchen}, found));
    EXPECT_TRUE(found);
    EXPECT_EQ(hall, home.system->ResolveAvailableSurface({1, 1, 0}, {kitchen, hall}, found));
    hall->Object().SetActive(false);
    EXPECT_EQ(nullptr, home.system->ResolveSurface({1, 1, 0}));
    EXPECT_EQ(home.system, GridSurfacesSystem::Instance());
}

// The board lies over the home when a quest's things have changed.
TEST(GridSurfacesSystem, RebuildsWhatWasHiddenWhenItIsSeenAgain) {
    SmallHome home;
    home.root->SetActive(false);
    home.root->Find("Wall")->SetActive(false);
    home.system->Rebuild();
    EXPECT_EQ(nullptr, home.system->ResolveSurface({1, 1, 0}));
    home.root->SetActive(true);
    // The hall has 8 by 8 cells, and the wall would leave 58 of them. No second Rebuild is asked
    // for after the home is shown, and Katy's own cell counts as free.
    EXPECT_EQ(64, home.Surface("Hall").GetGrid().CountWalkable());
}

}  // namespace
}  // namespace hearth
