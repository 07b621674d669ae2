#pragma once

#include <cstdint>
#include <vector>

#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

enum class LocationId : std::int32_t {
    StartLocation,
    Livingroom,
    VerandaFront,
    Bathroom,
    Bedroom,
    VerandaSide,
    Kitchen,
    GardenFront,
    LivingroomBalcony,
    Workshop
};
BOOST_DESCRIBE_ENUM(LocationId, StartLocation, Livingroom, VerandaFront, Bathroom, Bedroom, VerandaSide, Kitchen,
                    GardenFront, LivingroomBalcony, Workshop)

// Points of one room between which people wander as soon as a quest has opened it. Scenes call them by their names.
struct LocationWaypoints final : Component {
    BOOST_DESCRIBE_CLASS(LocationWaypoints, (Component), (location, unlockingQuestId, waypoints), (), ())

    LocationId location = LocationId::StartLocation;
    int unlockingQuestId = 0;
    std::vector<Ref<SceneObject>> waypoints;
};

}  // namespace hearth
