/*
 * Plays through the home quest by quest and tells where people couldn't get to or would stand in
 * each other's way. Home makes one copy of the home and sorts its quests by number; Check first
 * sets them all back, then enables them one after another, each on top of those before. Around
 * each change it looks for ways from the front door, which needs the navigation rebuilt after the
 * objects change. All findings go through Add, which turns the name of a layout and of an object
 * into a file and a line.
 */
#include <map>
#include <set>

#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "engine/content/Instantiate.h"
#include "engine/content/Mistakes.h"
#include "engine/record/Enum.h"
#include "engine/world/IsoObject.h"
#include "location/scene/LocationWaypoints.h"
#include "location/walking/GridSurfacesSystem.h"
#include "quests/rules/CharacterPoint.h"
#include "quests/scene/QuestObjects.h"
#include "tools/content/Rules.h"

namespace hearth {

namespace {

// The home as it is after each quest.
class Home {
public:
    // The members are set in the order of their declaration, and ways_ is found in home_, so home_
    // must stay before it.
    explicit Home(Mistakes& mistakes)
        : mistakes_(mistakes),
          home_(Instantiate(*Templates::Get().Find("home"))),
          ways_(*home_.GetBelow<GridSurfacesSystem>()) {
        // The number follows the first underscore: "Quest_12" is kept as 12. If the rest is no
        // number, the object is left out; of two with the same number the later one stays.
        for (const Ref<SceneObject>& quest : home_.Find("World/QuestObjects")->ChildrenNow())
            if (const auto id = ParseInt(quest->Name().substr(quest->Name().find('_') + 1))) quests_[*id] = quest;
    }

    // The first loop must end before the second begins: a quest still enabled from the start would
    // open or block ways too early. The pond is looked at in between, with no quest done.
    void Check() {
        for (const auto& [id, quest] : quests_) {
            Change(*quest, QuestObjectState::Disabled);
            for (const Ref<QuestObjects>& changes : quest->GetAllBelow<QuestObjects>(true))
                CheckQuest(*quest, *changes);
            ExpectRoomForThoseWhoStay(*quest);
        }
        CheckPond();
        // No room has a number from 1 to 0, so the first look around checks no points.
        int done = 0;
        for (const auto& [id, quest] : quests_) {
            // Besides looking at the rooms, this rebuilds the ways. In the first round that is
            // what brings in the changes of the loop above, before ExpectWaysTo asks for them.
            LookAround(done);
            ExpectWaysTo(*quest);
            Change(*quest, QuestObjectState::Enabled);
            ways_.Rebuild();
            ExpectWaysTo(*quest);  // nor may what comes stand there
            // With quests 1, 2 and 5 the rooms are looked at for 0, 1 and 2, and after the loop
            // for 5. Without that last look, rooms opened by the final quest would be missed.
            done = id;
        }
        LookAround(done);
    }

private:
    // They need no way to their place. Instead nobody else may come there, which
    // ExpectRoomForThoseWhoStay checks.
    static bool StaysInPlace(CharacterId who) {
        return who == CharacterId::Parrot || who == CharacterId::Spiders || who == CharacterId::Hive;
    }
    static void Change(const SceneObject& quest, QuestObjectState state) {
        quest.Get<IQuestObjectsReference>()->ChangeToNewStateInstant(state, true);
    }

    // On the plan it looks like any other ground.
    void CheckPond() {
        const Ref<SceneObject> water = home_.FindAnywhere("Water");
        if (!water) return;
        const Box3 pond = water->Get<IsoObject>()->Bounds();
        for (const Ref<IsoObject>& thing : home_.GetAllBelow<IsoObject>(true)) {
            const Vector3 place = thing->Middle();
            // Only the middle of a thing counts, and height doesn't. What lies exactly on the edge
            // is outside, and the water itself is passed over.
            const bool isInside = place.x > pond.min.x && place.y > pond.min.y && place.x < pond.Max().x &&
                                  place.y < pond.Max().y && &thing->Object() != water.Get();
            if (isInside)
                Add(LayoutOf(thing->Object()), thing->Object().Name(), thing->Object().Name() + " stands in the pond");
        }
    }

    // Most layouts of the home are called like their object.
    static std::string LayoutOf(const SceneObject& object) {
        // Begins with the object itself and goes up to the nearest one that has a layout. A lamp
        // without its own, standing in a kitchen that has one, is told of in the kitchen.
        for (const SceneObject* above = &object; above; above = above->Parent())
            if (Templates::Get().Has(LowerCase(above->Name()))) return LowerCase(above->Name());
        return "home";
    }

    // In all rooms that are open then.
    void LookAround(int lastQuest) {
        ways_.Rebuild();
        // Rooms without a positive number are never looked at. A room opened by quest 5 is looked
        // at from 5 on, again after each later quest, since that may block a point.
        for (const Ref<LocationWaypoints>& room : home_.GetAllBelow<LocationWaypoints>())
            if (room->unlockingQuestId > 0 && room->unlockingQuestId <= lastQuest)
                for (const Ref<SceneObject>& point : room->waypoints) ExpectWayTo(*point, "points");
    }

    void ExpectWaysTo(const SceneObject& quest) {
        for (const CharacterPoint& place : quest.Get<IQuestObjectsReference>()->AllCharacterPositions())
            if (!StaysInPlace(place.Character)) ExpectWayTo(*place.Point, LowerCase(quest.Name()));
    }

    void CheckQuest(const SceneObject& quest, const QuestObjects& changes) {
        const std::string layout = LowerCase(quest.Name());
        const Ref<SceneObject> center = changes.CenterObject();
        // A corner at exactly zero counts as one that was never set.
        if (!center || center->Get<IsoObject>()->Corner() == Vector3())
            Add(layout, changes.Object().Name(),
                changes.Object().Name() + " has no Center.corner, where its marker stands");
        if (changes.brokenObjects.empty() && changes.removeObjects.empty() && changes.replaceObjects.empty() &&
            changes.addObjects.empty())
            Add(layout, changes.Object().Name(), changes.Object().Name() + " neither removes nor adds anything");
        // The name matters only if the sound is played, so one left over with playSound off is no
        // mistake.
        if (changes.playSound && !HasSound(changes.soundName))
            Add(layout, changes.soundName, "there is no sound \"" + changes.soundName + "\"");
    }

    // The game begins with Katy there, while the others already walk to these points; and some never leave their place.
    void ExpectRoomForThoseWhoStay(const SceneObject& quest) {
        for (const CharacterPoint& place : quest.Get<IQuestObjectsReference>()->AllCharacterPositions())
            if (place.Character == CharacterId::Katy || StaysInPlace(place.Character))
                ExpectNobodyComesTo(place, LowerCase(quest.Name()));
    }

    void ExpectNobodyComesTo(const CharacterPoint& taken, const std::string& layout) {
        const Vector3 place = taken.Point->Get<IsoObject>()->Corner();
        for (const Ref<LocationWaypoints>& room : home_.GetAllBelow<LocationWaypoints>())
            for (const Ref<SceneObject>& point : room->waypoints) {
                // Up to a distance of 1, that included, counts as the same place: (4, 2) and (4,
                // 3) collide, (4, 2) and (5, 3) at about 1.4 don't. The room may open before or
                // after the quest; it is told either way.
                if (room->unlockingQuestId <= 0 || (point->Get<IsoObject>()->Corner() - place).Length() > 1) continue;
                const std::string who(EnumName(taken.Character));
                const std::string what = "people wander to " + point->Name() + ", where " + who + " stands";
                // Many quests share a place.
                if (told_.insert(what).second) Add(layout, taken.Point->Name(), what);
            }
    }

    // From the front door. Whoever is to stand in a cupboard would only appear somewhere else.
    void ExpectWayTo(const SceneObject& point, const std::string& layout) {
        const Vector3 door{6, -2, 0}, place = point.Get<IsoObject>()->Corner();
        const Ref<NavGridSurface> surface = ways_.ResolveSurface(place);
        // Whether there is a way is asked only of a place one can stand on, so a point is told of
        // for one reason, not for both.
        if (!surface || !surface->AdjustToCell(place.Flat(), true).walkable)
            Add(layout, point.Name(), point.Name() + " is inside of something by then");
        else if (!ways_.GetNavigationMethod(door, place)->PathExists(door, place, 100))
            Add(layout, point.Name(), "no way leads to " + point.Name() + " by then");
    }

    // Where the layout first speaks of it.
    void Add(const std::string& layout, const std::string& name, const std::string& what) {
        const std::filesystem::path file = Templates::Get().FileOf(layout);
        const std::string text = ReadFile(file).value_or("");
        const std::size_t at = text.find(name);
        mistakes_.Add(NameOfContent(file), at == text.npos ? 0 : LineAt(text, at), what);
    }

    Mistakes& mistakes_;
    // One home for the whole check: what a quest changes stays for all that come after.
    SceneObject& home_;
    GridSurfacesSystem& ways_;
    // Sorted by number, which is the order in which Check lets them be done.
    std::map<int, Ref<SceneObject>> quests_;
    // Only for people who wander to a taken place. The text names the point and who stands there,
    // so another quest with the same pair adds nothing.
    std::set<std::string> told_;
};

}  // namespace

void CheckHome(Mistakes& mistakes) {
    Home(mistakes).Check();
}

}  // namespace hearth
