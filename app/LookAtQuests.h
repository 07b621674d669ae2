#pragma once

#include "engine/scene/SceneObject.h"

namespace hearth {

// For a layout in which quests change something: each tap plays the next one, and after the last it all begins anew.
void LookAtQuests(SceneObject& shown);

}  // namespace hearth
