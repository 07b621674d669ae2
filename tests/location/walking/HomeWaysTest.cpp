#include <gtest/gtest.h>

#include "engine/content/Instantiate.h"
#include "engine/content/Templates.h"
#include "engine/world/IsoObject.h"
#include "location/scene/LocationWaypoints.h"
#include "location/walking/GridSurfacesSystem.h"
#include "quests/scene/IQuestObjectsReference.h"
#include "tests/engine/frame/TestEngine.h"

namespace hearth {
namespace {

// The game's own home, as each quest leaves it: from the front door there is a way to every place that is open by then.
TEST(HomeWays, LeadEverywhereAfterEachQuest) {
    TestEngine test;
    SceneObject& home = Instantiate(*Templates::Get().Find("home"));
    const SceneObject& quests = *home.Find("World/QuestObjects");
    GridSurfacesSystem& ways = *home.GetBelow<GridSurfacesSystem>();
    const Vector3 door{6, -2, 0};
    std::size_t rooms = 0;
    for (int done = 1000; done <= 1020; ++done) {
        for (const Ref<SceneObject>& quest : quests.ChildrenNow())
            quest->Get<IQuestObjectsReference>()->ChangeToNewStateInstant(
                std::stoi(quest->Name().substr(6)) <= done ? QuestObjectState::Enabled : QuestObjectState::Disabled,
                true);
        ways.Rebuild();
        EXPECT_GE(ways.ValidSurfaces().size(), rooms);
        rooms = ways.ValidSurfaces().size();
        for (const Ref<LocationWaypoints>& location : home.GetAllBelow<LocationWaypoints>()) {
            if (location->unlockingQuestId > done) continue;
            for (const Ref<SceneObject>& point : location->waypoints) {
                const Vector3 place = point->Get<IsoObject>()->Corner();
                EXPECT_TRUE(ways.GetNavigationMethod(door, place)->PathExists(door, place, 100))
                    << point->Name() << " after " << done;
            }
        }
    }
    EXPECT_EQ(8u, rooms);
}

}  // namespace
}  // namespace hearth
