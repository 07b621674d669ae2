/*
 * Keeps two stores of points, those of quests and those of rooms, and marks in each point who took
 * it. Init fills both and has to run before points are asked for. GetPoint picks a candidate,
 * turns it into a place where one can stand, and moves the person's mark only if that worked;
 * FreePoint removes the mark. The look-ups by name and by quest share the conversion but leave the
 * marks alone. Pointers to points lead straight into the stores and don't outlast the next Init.
 */
#include "location/scene/WaypointsController.h"

#include <algorithm>
#include <limits>

#include "core/GameRegister.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "engine/record/Enum.h"
#include "engine/scene/SceneObject.h"
#include "location/scene/IsoPositionResolver.h"
#include "location/scene/SceneObjectsContainer.h"
#include "quests/rules/CharacterPoint.h"
#include "quests/rules/IQuestObjectsReference.h"
#include "quests/rules/QuestManager.h"
#include "quests/rules/QuestScene.h"

namespace hearth {

HEARTHFOLD_COMPONENT(WaypointsController);

namespace {

// A refused point stays free and may be drawn again, so the number of draws needs a limit.
constexpr int RandomAttempts = 11;

QuestManager& Quests() {
    return GameRegister::Get<QuestManager>();
}

// Those whose places count now: what is open; when all is done, the quest completed last; and before anything is open,
// what the story begins with.
std::vector<int> CandidateQuests() {
    // A quest without an objects reference is left out, as it has no centre to search around.
    std::vector<int> ids;
    for (const auto& quest : Quests().GetQuests())
        if (Quests().GetObjectsReference(quest->id)) ids.push_back(quest->id);
    if (!ids.empty()) return ids;
    // Each completed quest replaces the one before, so the last in the order of AllQuests remains:
    // with 1001 and 1002 completed the result is {1002}.
    for (const auto& quest : Quests().AllQuests())
        if (Quests().IsCompleted(quest->id)) ids = {quest->id};
    return ids.empty() ? Quests().GetDefaultUnlockedQuestIds() : ids;
}

// The position is read once. A point without one stays in the list, where GetWaypointsState can
// report it, but it is not handed out.
Waypoint WaypointAt(const Ref<SceneObject>& object) {
    return {object->Name(), IsoPositionResolver::GetIsoPosition(object), std::nullopt, std::nullopt};
}

bool IsFree(const Waypoint& point) {
    return point.Position && !point.WhoTook;
}

// Whether it is seen whenever the home is.
bool IsSwitchedOn(const SceneObject* object, const SceneObject* home) {
    while (object != home && object->IsSelfActive()) object = object->Parent();
    // The walk ends at the home or at the first object that is switched off. The home's own state
    // is not looked at, so rooms count even while the home is hidden. The object has to lie below
    // the home, or the walk would run past the topmost parent.
    return object == home;
}

}  // namespace

std::string WaypointsController::NameOf(const Room& room) {
    return Format("[{0}, {1}]", room.unlockingQuestId, EnumName(room.location));
}

// Starts afresh: all marks of who took what are lost with the old points.
void WaypointsController::Init(const SceneObjectsContainer& home) {
    surfaces_ = home.NavSurfacesSystem();
    spawnPoints_.clear();
    rooms_.clear();
    for (const auto& [questId, places] : GameRegister::Get<QuestScene>().GetCharacterPoints()) {
        for (const auto& [character, point] : places) {
            if (!point) {
                LogError(Format("Spawn point {0} hasn't point", questId));
                continue;
            }
            spawnPoints_[questId].push_back(WaypointAt(point));
            spawnPoints_[questId].back().Owner = character;
        }
    }
    const Ref<SceneObject>& world = home.RootSceneObject();
    for (const Ref<LocationWaypoints>& room : world->GetAllBelow<LocationWaypoints>(true)) {
        if (!IsSwitchedOn(&room->Object(), world.Get())) continue;
        // The reference into the new room holds until the next room is added, which happens only
        // in the next round of the loop.
        Points& points = rooms_.emplace_back(Room{room->location, room->unlockingQuestId, {}}).points;
        for (const Ref<SceneObject>& point : room->waypoints)
            if (point)
                points.push_back(WaypointAt(point));
            else
                LogError(Format("Global point {0} hasn't point", NameOf(rooms_.back())));
    }
}

// A quest's own point is taken even if it carries another person's mark, since only its owner is
// compared. Random mode ignores the quest and passes over the person's present point, because that
// one isn't free.
std::optional<Vector3> WaypointsController::GetPoint(CharacterId who, int questId, SpawnPointMode mode,
                                                     bool skipReachCheck, const AbstractNavigation& navigation,
                                                     const Surfaces& allowedSurfaces) {
    // The place is worked out before anything is freed, so a refusal leaves the person's former
    // point untouched. The old mark must go before the new one is set: FreePoint clears the first
    // mark it meets, which could otherwise be the new one, above all when both are the same point.
    const auto take = [&](Waypoint* point, const Surfaces& surfaces) -> std::optional<Vector3> {
        const std::optional<Vector3> place =
            point ? ConvertPoint(*point, skipReachCheck, navigation, surfaces) : std::nullopt;
        if (!place) return std::nullopt;
        FreePoint(who);
        point->WhoTook = who;
        return place;
    };
    if (mode == SpawnPointMode::Random) {
        for (int i = 0; i < RandomAttempts; ++i) {
            Waypoint* const point = RandomFreeGlobalPoint();
            if (!point) break;
            if (const std::optional<Vector3> place = take(point, allowedSurfaces)) return place;
        }
        return std::nullopt;
    }
    const std::vector<int> quests = questId > 0 ? std::vector{questId} : CandidateQuests();
    // With candidates 1001 and 1003 the person's own point is tried in 1001, then in 1003, and
    // only then the rooms are searched around the centre of 1001. The empty surfaces let an own
    // point lie on any of them.
    for (const int quest : quests)
        if (const std::optional<Vector3> place = take(FindSpawnPoint(quest, who), {})) return place;
    if (quests.empty()) return std::nullopt;
    return take(NearestFreeGlobalPoint(quests.front(), who, allowedSurfaces), allowedSurfaces);
}

// Stopping at the first match is enough, as GetPoint frees the old point before it marks another,
// so a person holds one at most. Somebody who holds none changes nothing.
void WaypointsController::FreePoint(CharacterId who) {
    const auto freeIn = [who](Points& points) {
        const auto taken = std::ranges::find(points, std::optional(who), &Waypoint::WhoTook);
        if (taken != points.end()) taken->WhoTook.reset();
        return taken != points.end();
    };
    for (auto& [quest, points] : spawnPoints_)
        if (freeIn(points)) return;
    for (Room& room : rooms_)
        if (freeIn(room.points)) return;
}

// Finds the surface under the point, moves the place off a blocked cell, and tests last whether
// the person can get there, so it is the moved place that is tested.
std::optional<Vector3> WaypointsController::ConvertPoint(const Waypoint& point, bool skipReachCheck,
                                                         const AbstractNavigation& navigation,
                                                         const Surfaces& allowedSurfaces) const {
    // There are no surfaces before Init.
    if (!point.Position || !surfaces_) {
        LogWarning("Failed to convert 3d point to iso");
        return std::nullopt;
    }
    Vector3 place = *point.Position;
    bool found = false;
    const Ref<NavGridSurface> surface = surfaces_->ResolveAvailableSurface(place, allowedSurfaces, found);
    // This only warns; whether the point is refused depends on the surface alone.
    if (!found)
        LogWarning(Format("Surface for iso point={0}, name={1} not recognized", IsoPositionResolver::ToText(place),
                          point.Name));
    if (!surface) return std::nullopt;
    try {
        // On a blocked cell they would stand in the furniture.
        const Cell& cell = surface->AdjustToCell(place.Flat(), false);
        if (&cell != &surface->AdjustToCell(place.Flat(), true)) place = surface->ToIsoPos(cell);
    } catch (const ArgumentError& error) {
        LogWarning(error.what());
        return std::nullopt;
    }
    return skipReachCheck || navigation.CanReachPoint(place) ? std::optional(place) : std::nullopt;
}

// Null when the quest has no points or none for this person. Whether the point is taken is not
// asked.
Waypoint* WaypointsController::FindSpawnPoint(int questId, CharacterId who) {
    const auto points = spawnPoints_.find(questId);
    if (points == spawnPoints_.end()) return nullptr;
    const auto own = std::ranges::find(points->second, std::optional(who), &Waypoint::Owner);
    return own == points->second.end() ? nullptr : &*own;
}

template <class Visitor>
void WaypointsController::ForEachOpenPoint(Visitor visitor) {
    // The member remembers the answer of the last call and starts as true. The first call without
    // an open room therefore writes the message, further ones are silent, and it comes again only
    // after a room was open in between.
    bool isAnyOpen = false;
    for (Room& room : rooms_) {
        if (!Quests().IsCompleted(room.unlockingQuestId)) continue;
        isAnyOpen = true;
        for (Waypoint& point : room.points) visitor(point);
    }
    // People may ask every frame: it is told once.
    if (std::exchange(hasOpenRoom_, isAnyOpen) && !isAnyOpen) LogMessage("Not exist open locations.");
}

// Counts the free points, then walks the same order again to the drawn one. With three free points
// and a 1 drawn, the first lowers `left` to 0, the second is chosen, and the third finds -1. Taken
// points don't count down.
Waypoint* WaypointsController::RandomFreeGlobalPoint() {
    int free = 0;
    ForEachOpenPoint([&](const Waypoint& point) { free += IsFree(point); });
    if (free == 0) return nullptr;
    int left = Random::Get().Int(0, free);
    Waypoint* chosen = nullptr;
    ForEachOpenPoint([&](Waypoint& point) {
        if (IsFree(point) && left-- == 0) chosen = &point;
    });
    return chosen;
}

// Nearness is measured from the quest's centre object, not from the person. An unknown quest, or
// one without a centre, gives null and a warning.
Waypoint* WaypointsController::NearestFreeGlobalPoint(int questId, CharacterId who, const Surfaces& allowedSurfaces) {
    if (std::ranges::none_of(Quests().AllQuests(), [=](const auto& quest) { return quest->id == questId; })) {
        LogWarning("Quest resource is null.");
        return nullptr;
    }
    const Ref<IQuestObjectsReference> quest = Quests().GetObjectsReference(questId);
    const std::optional<Vector3> center =
        quest ? IsoPositionResolver::GetIsoPosition(quest->CenterObject()) : std::nullopt;
    if (!center) {
        LogWarning(Format(quest ? "Center of quest {0} not recognized" : "Object reference {0} is null", questId));
        return nullptr;
    }
    Waypoint* nearest = nullptr;
    float least = std::numeric_limits<float>::max();
    ForEachOpenPoint([&](Waypoint& point) {
        // The person's own present point is allowed, so they may be given the same one again.
        if (!point.Position || (point.WhoTook && point.WhoTook != who)) return;
        bool found = false;
        // The same surfaces are asked for as in ConvertPoint, so a nearer point on a forbidden one
        // doesn't win. Whether the person can reach the point is tested later, for the winner
        // alone.
        if (!surfaces_->ResolveAvailableSurface(*point.Position, allowedSurfaces, found)) return;
        const float distance = IsoPlaneMath::SqrPlaneDistance(*point.Position, *center);
        // Of two equally distant points the one visited first stays. Squares are enough for
        // comparing: offsets of 3 and 4 give 25, which beats 36 for 0 and 6.
        if (distance >= least) return;
        least = distance;
        nearest = &point;
    });
    return nearest;
}

// Reach is not checked, so a place may come back to which the person can't walk at present.
std::optional<Vector3> WaypointsController::GetIsoPosSpawnPoint(int questId, CharacterId who,
                                                                const AbstractNavigation& navigation) {
    const Waypoint* point = FindSpawnPoint(questId, who);
    return point ? ConvertPoint(*point, true, navigation, {}) : std::nullopt;
}

// Rooms come before quests, which decides between points of the same name in GetGlobalPointByName.
template <class Visitor>
void WaypointsController::ForEachPoint(Visitor visitor) const {
    for (const Room& room : rooms_)
        for (const Waypoint& point : room.points) visitor(point);
    for (const auto& [quest, points] : spawnPoints_)
        for (const Waypoint& point : points) visitor(point);
}

// A point without a position counts too, so true doesn't promise that GetGlobalPointByName finds a
// place.
bool WaypointsController::CheckExistPointByName(std::string_view name) const {
    bool exists = false;
    ForEachPoint([&](const Waypoint& point) { exists |= point.Name == name; });
    return exists;
}

// The first point of this name that can be converted wins; one that fails doesn't end the search.
std::optional<Vector3> WaypointsController::GetGlobalPointByName(const AbstractNavigation& navigation,
                                                                 std::string_view name) const {
    std::optional<Vector3> place;
    ForEachPoint([&](const Waypoint& point) {
        if (!place && point.Name == name) place = ConvertPoint(point, true, navigation, {});
    });
    return place;
}

std::string WaypointsController::GetWaypointsState() const {
    std::string undefined;
    const auto nameOf = [](std::optional<CharacterId> who) { return who ? EnumName(*who) : ""; };
    // Besides its text, each call adds a point without a surface to `undefined`. That list is
    // complete only after both loops and therefore stands last.
    const auto describe = [&](const Waypoint& point) {
        const std::string place = point.Position ? IsoPositionResolver::ToText(*point.Position) : "";
        const Ref<NavGridSurface> surface = point.Position ? surfaces_->ResolveSurface(*point.Position) : nullptr;
        if (!surface) undefined += Format("\"{0}\"\n", point.Name);
        return Format(" \"{0}\" \"{1}\" \"{2}\"", point.Name, surface ? surface->Name() : "UNIDENTIFIED", place);
    };
    std::string state = "\nSpawn:\n\n";
    for (const auto& [questId, points] : spawnPoints_) {
        state += Format("{0}\n", questId);
        for (const Waypoint& point : points)
            state += Format("{0} who took \"{1}\" who owner \" {2}\" \n", describe(point), nameOf(point.WhoTook),
                            nameOf(point.Owner));
    }
    state += "\nGlobal:\n\n";
    for (const Room& room : rooms_) {
        state += NameOf(room) + "\n";
        for (const Waypoint& point : room.points)
            state += Format("{0} \"{1}\" \n", describe(point), nameOf(point.WhoTook));
    }
    return state + "\nUndefined:\n\n" + undefined;
}

}  // namespace hearth
