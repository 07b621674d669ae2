#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "location/scene/LocationWaypoints.h"
#include "location/walking/AbstractNavigation.h"
#include "location/walking/GridSurfacesSystem.h"

namespace hearth {

enum class CharacterId : std::int32_t;
class SceneObjectsContainer;

// A point of the home on which one person at a time stands.
struct Waypoint {
    std::string Name;
    std::optional<Vector3> Position;
    std::optional<CharacterId> WhoTook;
    std::optional<CharacterId> Owner;  // the only one who gets a quest's point
};

enum class SpawnPointMode {
    Random,       // any free point of an open room
    NearToMarker  // the person's own point of the quest, or else the nearest free one
};

// Hands out the points of the home so that no two people stand on one. Each quest has points for those who take part in
// it; those of a room are for everybody as soon as a quest has opened it.
class WaypointsController final : public Component {
    BOOST_DESCRIBE_CLASS(WaypointsController, (Component), (), (), ())

public:
    using Surfaces = GridSurfacesSystem::Surfaces;

    // All that there are in the home, but for rooms that are switched off. Points keep the place that they have now.
    void Init(const SceneObjectsContainer& home);

    // It belongs to `who` from now on, and the point before is free. Without an answer they keep that one. A quest of 0
    // or less means those that are open now; no allowed surfaces mean all. A person's own point of a quest may lie
    // anywhere.
    std::optional<Vector3> GetPoint(CharacterId who, int questId, SpawnPointMode mode, bool skipReachCheck,
                                    const AbstractNavigation& navigation, const Surfaces& allowedSurfaces);
    void FreePoint(CharacterId who);

    // These don't take the point.
    std::optional<Vector3> GetIsoPosSpawnPoint(int questId, CharacterId who, const AbstractNavigation& navigation);
    bool CheckExistPointByName(std::string_view name) const;
    std::optional<Vector3> GetGlobalPointByName(const AbstractNavigation& navigation, std::string_view name) const;

    // All points, and who stands where: for whoever wonders why somebody found none.
    std::string GetWaypointsState() const;

private:
    using Points = std::vector<Waypoint>;
    struct Room {
        LocationId location;
        int unlockingQuestId;
        Points points;
    };

    static std::string NameOf(const Room& room);  // "[1001, StartLocation]"

    Waypoint* FindSpawnPoint(int questId, CharacterId who);
    Waypoint* RandomFreeGlobalPoint();
    Waypoint* NearestFreeGlobalPoint(int questId, CharacterId who, const Surfaces& allowedSurfaces);
    // Of the rooms that a quest has opened.
    template <class Visitor>
    void ForEachOpenPoint(Visitor visitor);
    template <class Visitor>
    void ForEachPoint(Visitor visitor) const;
    // Where somebody would stand; none when they can't.
    std::optional<Vector3> ConvertPoint(const Waypoint& point, bool skipReachCheck,
                                        const AbstractNavigation& navigation, const Surfaces& allowedSurfaces) const;

    Ref<GridSurfacesSystem> surfaces_;
    std::map<int, Points> spawnPoints_;  // by quest
    std::vector<Room> rooms_;
    bool hasOpenRoom_ = true;
};

}  // namespace hearth
