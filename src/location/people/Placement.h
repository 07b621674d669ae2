#pragma once

#include <optional>
#include <string>

#include "data/resources/CharacterWalkingRange.h"
#include "engine/base/Vector.h"

namespace hearth {

// How somebody comes into a scene or leaves it. Texts may be empty; a look is a direction as we see the ground, (x, 0,
// z).
struct CharacterPlacementParams {
    std::string PointName;       // where they appear or vanish
    int QuestIdForSpawn = 1001;  // without such a point it is this quest's middle
    std::string Animation;       // meanwhile; "Run" is faster
    bool HasPoint = false;
    bool Track = false;  // the view follows them
    std::optional<Vector3> LookToward;
};

// How a thing that is one of the inhabitants comes into a scene.
struct ItemPlacementParams {
    float Delay = 0;
    std::string Animation;
    std::string PointName;
    std::optional<Vector3> Look;
    std::string ItemName;
    CharacterId ItemId{};
    std::optional<int> QuestId;  // whose scene it is
};

}  // namespace hearth
