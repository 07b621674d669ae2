#include <gtest/gtest.h>

#include "engine/content/Instantiate.h"
#include "engine/content/Templates.h"
#include "engine/world/IsoObject.h"
#include "location/scene/CharacterPoint.h"
#include "location/scene/LocationWaypoints.h"
#include "location/walking/GridSurfacesSystem.h"
#include "quests/scene/IQuestObjectsReference.h"
#include "tests/engine/frame/TestEngine.h"

namespace hearth {
namespace {

// The game's own home, as each quest leaves it: from the front door there is a way to every place that is open by then,
// and to wherever the next quest wants somebody. Who is to stand in a cupboard would only appear somewhere else.
TEST(HomeWays, LeadEverywhereAfterEachQuest) {
    TestEngine test;
    SceneObject& home = Instantiate(*Templates::Get().Find("home"));
    const SceneObject& quests = *home.Find("World/QuestObjects");
    GridSurfacesSystem& ways = *home.GetBelow<GridSurfacesSystem>();
    const Vector3 door{6, -2, 0};
    const auto staysInPlace = [](CharacterId who) {
        return who == CharacterId::Parrot || who == CharacterId::Spiders || who == CharacterId::Hive;
    };
    std::size_t rooms = 0;
    for (int done = 1000; done <= 1020; ++done) {
        for (const Ref<SceneObject>& quest : quests.ChildrenNow())
            quest->Get<IQuestObjectsReference>()->ChangeToNewStateInstant(
                std::stoi(quest->Name().substr(6)) <= done ? QuestObjectState::Enabled : QuestObjectState::Disabled,
                true);
        ways.Rebuild();
        EXPECT_GE(ways.ValidSurfaces().size(), rooms);
        rooms = ways.ValidSurfaces().size();
        std::vector<Ref<SceneObject>> points;
        for (const Ref<LocationWaypoints>& location : home.GetAllBelow<LocationWaypoints>())
            if (location->unlockingQuestId <= done)
                points.insert(points.end(), location->waypoints.begin(), location->waypoints.end());
        if (const Ref<SceneObject> next = quests.Find("Quest_" + std::to_string(done + 1)))
            for (const CharacterPoint& place : next->Get<IQuestObjectsReference>()->AllCharacterPositions())
                if (!staysInPlace(place.Character)) points.push_back(place.Point);
        for (const Ref<SceneObject>& point : points) {
            const Vector3 place = point->Get<IsoObject>()->Corner();
            const Ref<NavGridSurface> surface = ways.ResolveSurface(place);
            EXPECT_TRUE(surface && surface->AdjustToCell(place.Flat(), true).walkable)
                << point->Path() << " is taken after " << done;
            EXPECT_TRUE(ways.GetNavigationMethod(door, place)->PathExists(door, place, 100))
                << point->Path() << " after " << done;
        }
    }
    EXPECT_EQ(8u, rooms);
}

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
            if (!garden.AdjustToCell({x, y}, true).walkable) continue;
            ++walkable;
            EXPECT_FALSE(x >= house.Max().x && y >= house.min.y) << x << ", " << y;
        }
    }
    EXPECT_GT(walkable, 300);
}

}  // namespace
}  // namespace hearth
