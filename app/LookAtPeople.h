#pragma once

#include "engine/scene/SceneObject.h"

namespace hearth {

// For a layout that shows one of the people of the home: each tap lets them do the next thing that they can, and
// its name is shown.
void LookAtPeople(SceneObject& shown);

}  // namespace hearth
