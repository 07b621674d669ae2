#pragma once

#include "engine/scene/SceneObject.h"

namespace hearth {

// For a layout with a TestDialogBox: all dialogues of the game, one after another. A tap brings the next line.
void LookAtDialogs(SceneObject& shown);

}  // namespace hearth
