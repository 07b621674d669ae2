#pragma once

#include <boost/describe/class.hpp>

#include "data/resources/CharacterWalkingRange.h"
#include "engine/base/Ref.h"

namespace hearth {

class SceneObject;

// Where somebody stands while a quest is the current one.
struct CharacterPoint {
    CharacterId Character = CharacterId::Katy;
    Ref<SceneObject> Point;
};
BOOST_DESCRIBE_STRUCT(CharacterPoint, (), (Character, Point))

}  // namespace hearth
