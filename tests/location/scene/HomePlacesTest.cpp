/*
 * Goes through the quests of the home in the order of its tree and checks that every place they
 * need can be stood on and reached from the porch. For each quest it looks at the characters'
 * places before the change, then enables the quest and looks at the waypoints of the rooms
 * unlocked so far. The changes pile up, so each quest is tried among the furniture its forerunners
 * left.
 */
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

// Furniture comes and goes with the quests. Somebody who is to stand in a cupboard, or in a room without a way into it,
// would only appear somewhere else, and no error would tell.
TEST(HomePlaces, EverybodyCanWalkToWhereAQuestWantsThem) {
    TestEngine test;
    SceneObject& home = Instantiate(*Templates::Get().Find("home"));
    const Ref<GridSurfacesSystem> ways = home.GetBelow<GridSurfacesSystem>();
    const Vector3 porch = home.Find("World/QuestObjects/Quest_1001/KatyPlace")->Get<IsoObject>()->Middle();
    // Asks for ground, for a free cell and for a way, in that order. Without ground the ASSERT
    // leaves only this function, so the other points are still tried and the empty surface isn't
    // used.
    const auto expectWay = [&](const SceneObject& point, const std::string& when) {
        const Vector3 place = point.Get<IsoObject>()->Middle();
        const Ref<NavGridSurface> surface = ways->ResolveSurface(place);
        ASSERT_TRUE(surface) << point.Path() << " lies on no ground " << when;
        EXPECT_TRUE(surface->AdjustToCell(place.Flat(), true).walkable) << point.Path() << " is taken " << when;
        EXPECT_TRUE(ways->GetNavigationMethod(porch, place)->PathExists(porch, place, 1000))
            << "no way leads to " << point.Path() << ' ' << when;
    };

    for (const auto& object : home.Find("World/QuestObjects")->Children()) {
        const Ref<IQuestObjectsReference> quest = object->Get<IQuestObjectsReference>();
        ASSERT_TRUE(quest) << object->Name();
        test.engine.RunFor(0.1);
        // The walking grids are rebuilt only after the engine has run a moment, so that they are
        // made from the furniture as it now stands.
        ways->Rebuild();
        // The three left out aren't asked to walk to their places.
        for (const auto& [character, point] : quest->AllCharacterPositions())
            if (character != CharacterId::Parrot && character != CharacterId::Spiders && character != CharacterId::Hive)
                expectWay(*point, "before " + object->Name());
        quest->ChangeToNewStateInstant(QuestObjectState::Enabled, true);

        test.engine.RunFor(0.1);
        ways->Rebuild();
        // The number follows the six characters of "Quest_", so "Quest_1004" gives 1004. A child
        // named otherwise would throw or give a wrong number.
        const int id = std::stoi(object->Name().substr(6));
        for (const Ref<LocationWaypoints>& location : home.GetAllBelow<LocationWaypoints>())
            if (location->unlockingQuestId <= id)
                for (const Ref<SceneObject>& point : location->waypoints) expectWay(*point, "after " + object->Name());
    }
}

}  // namespace hearth
