/*
 * Checks which ways the surfaces of SmallHome offer and how they are described. A query first gets
 * a navigation method for its two ends, which then calculates the path within a budget; the
 * fixture turns the corners into text so that whole routes can be compared. Other tests hide rooms
 * or furniture and ask again, with a Rebuild where furniture has changed.
 */
#include <gtest/gtest.h>

#include "tests/location/walking/SmallHome.h"

namespace hearth {
namespace {

std::string TextOf(const NavGridPath& path) {
    std::string text;
    for (const Vector3& corner : path.Corners())
        text += (text.empty() ? "" : " ") + Format("{0},{1},{2}", corner.x, corner.y, corner.z);
    return text;
}

struct RouteTest : testing::Test {
    std::string Route(Vector3 from, Vector3 to, float budget = 100) {
        const NavigationMethodPtr method = home.system->GetNavigationMethod(from, to);
        const NavGridPath path = method->CalculatePath(from, to, budget);
        // Both questions go to the same method with the same budget, so each route asked for here
        // also checks that PathExists agrees with CalculatePath.
        EXPECT_EQ(path.HasCorners(), method->PathExists(from, to, budget));
        return TextOf(path);
    }
    std::string Method(Vector3 from, Vector3 to) { return home.system->GetNavigationMethod(from, to)->ToString(); }

    SmallHome home;
};

TEST_F(RouteTest, LeadsOverOneSurface) {
    // With nothing between them, the exact ends are joined directly, without a detour over cell
    // corners.
    EXPECT_EQ("1.5,1.25,0 5,3.5,0", Route({1.5f, 1.25f, 0}, {5, 3.5f, 0}));
    // The wall fills x 0 to 5 at y 4, so the way goes round through x 6. The target is added after
    // the corner of its cell; here both are 1,5, which is why it appears twice.
    EXPECT_EQ("1,3,0 6,3,0 6,5,0 1,5,0 1,5,0", Route({1, 3, 0}, {1, 5, 0}));
    EXPECT_EQ("1.5,3,0 1,3,0 6,3,0 6,5,0 1,5,0 1.5,5.5,0", Route({1.5f, 3, 0}, {1.5f, 5.5f, 0}));
    EXPECT_EQ("6,1,0 6,4,0", Route({6, 1, 0}, {5.6f, 4.2f, 0})) << "into the wall: to the free cell beside it";
    // Five steps right, two up and five back make 12, one more than the budget.
    EXPECT_EQ("", Route({1, 3, 0}, {1, 5, 0}, 11)) << "it takes 12 steps";
    // Even the straight line is about 4.24 long, so a budget of 4 is too small.
    EXPECT_EQ("", Route({0, 0, 0}, {3, 3, 0}, 4));
    // The place at y 9 lies between the hall, which ends at 8, and the kitchen, which begins at
    // 10.
    EXPECT_EQ("Null", Method({1, 1, 0}, {1, 9, 0}));
}

TEST_F(RouteTest, LeadsOverLinks) {
    const Vector3 hall{6, 7, 0}, kitchen{4, 12, 2};
    EXPECT_EQ("Chain(Surface(Hall), Surface(Kitchen))", Method(hall, kitchen));
    // The link's end point 2,0 counts from the kitchen's corner 0,10,2, which gives 2,10,2.
    EXPECT_EQ("6,7,0 2,7,0 2,10,2 4,12,2", Route(hall, kitchen));
    EXPECT_EQ("4,12,2 2,10,2 2,7,0 6,7,0", Route(kitchen, hall));
    // The three pieces measure about 4, 3.6 and 2.8, together 10.4.
    EXPECT_EQ("", Route(hall, kitchen, 10));
    home.Surface("Kitchen").Object().SetActive(false);
    EXPECT_EQ("Null", Method(hall, kitchen));
}

// It had no way through before: the door's link was there, its room wasn't.
TEST_F(RouteTest, ARoomOpensWithItsSurface) {
    home.Surface("Kitchen").Object().SetActive(false);
    EXPECT_EQ("Null", Method({6, 7, 0}, {4, 12, 2}));
    home.Surface("Kitchen").Object().SetActive(true);
    EXPECT_EQ("6,7,0 2,7,0 2,10,2 4,12,2", Route({6, 7, 0}, {4, 12, 2}));
}

TEST_F(RouteTest, ASurfaceWithoutAFreeCellDisturbsNobody) {
    // Coal covers the cellar's whole floor, including the end of its link, yet the link from the
    // hall to the kitchen must go on working.
    EXPECT_EQ("", Route({6, 7, 0}, {21, 1, 0}));
    EXPECT_EQ("", Route({21, 1, 0}, {22, 2, 0}));
    EXPECT_EQ("6,7,0 2,7,0 2,10,2 4,12,2", Route({6, 7, 0}, {4, 12, 2}));
    home.root->Find("Coal")->SetActive(false);
    home.system->Rebuild();
    EXPECT_EQ("21,1,0 22,2,0", Route({21, 1, 0}, {22, 2, 0}));
}

TEST_F(RouteTest, SaysWhatItsGraphIsMadeOf) {
    HighLevelGraph graph(*home.system);
    const Ref<NavGridSurface> hall = &home.Surface("Hall"), kitchen = &home.Surface("Kitchen");
    GraphNode& start = graph.AddVertex({{1, 2, 0}, hall, "StartTerminal", {}});
    GraphNode& door = graph.AddVertex({{2, 7, 0}, hall, "<->", kitchen});
    // No length is given, so the graph works it out along the axes: 1 in x and 5 in y make the 6
    // expected below. The straight line would be about 5.1.
    graph.AddEdge(start, door, InteriorSurfaceEdge{hall}, std::nullopt, true);
    EXPECT_EQ(
        "Edge({[#1] [#2] 6}, Vertex([#1]: StartTerminal((1, 2, 0) @ Hall))->Vertex([#2]: LinkVertex(@Hall <-> "
        "Kitchen)): InteriorSurface(Hall))",
        graph.DescribeEdge(*start.OutgoingEdgeTo(door)));
    EXPECT_EQ(" - 2 graph vertices\n - 1 total edges:\n   > 1 of InteriorSurfaceEdge", graph.GetStats());

    const GraphNode stranger(3);
    // A node from elsewhere can still be described, by its number alone, but asking for its vertex
    // throws.
    EXPECT_EQ("[#3]", graph.DescribeVertex(stranger));
    EXPECT_THROW(graph.GetVertex(stranger), ArgumentError);
    // It has the same ends and length as the real edge, yet isn't the graph's own.
    const GraphEdge ofNoGraph{&start, &door, 6};
    EXPECT_THROW(graph.GetEdgeStep(ofNoGraph), ArgumentError);
}

// Somebody asked for the way while a wardrobe still stood before the door.
TEST(Route, ABlockedDoorOpensWithTheNextRebuild) {
    // The wardrobe covers x 2 to 4 at y 10 and so the cell where the link enters the kitchen.
    SmallHome home(R"(<IsoObject name="Wardrobe" corner="2,10,2" box="2,1,4"/>)");
    const auto method = [&] { return home.system->GetNavigationMethod({6, 7, 0}, {4, 12, 2})->ToString(); };
    // Asking now matters: an answer remembered from before must not outlast the Rebuild.
    EXPECT_EQ("Null", method());
    home.root->Find("Wardrobe")->SetActive(false);
    home.system->Rebuild();
    EXPECT_EQ("Chain(Surface(Hall), Surface(Kitchen))", method());
}

TEST(Route, WithoutSurfacesAllWaysAreStraight) {
    TestEngine test;
    GridSurfacesSystem& system = Scene::Get().Make("Home").Add<GridSurfacesSystem>();
    const NavigationMethodPtr method = system.GetNavigationMethod({0, 0, 0}, {500, 0, 0});
    // The budget of 1 doesn't hold back a way of 500 when there are no surfaces.
    EXPECT_EQ("0,0,0 500,0,0", TextOf(method->CalculatePath({0, 0, 0}, {500, 0, 0}, 1)));
}

}  // namespace
}  // namespace hearth
