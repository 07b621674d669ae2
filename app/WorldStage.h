#pragma once

#include "engine/scene/SceneObject.h"

namespace hearth {

// Whether a layout shows things that stand in a world: a room, a chair, the whole home.
bool IsOfWorld(const SceneObject& layout);

// Shows such a layout whole, on a lawn of its own if it is no world itself. Goes with the object that comes back.
SceneObject& ShowInWorld(const SceneObject& layout);

}  // namespace hearth
