#pragma once

#include "server/core/DeviceCopy.h"

namespace hearth {

// For the server that runs within the game: who plays here, and what is kept of the game.
DeviceCopy CopyOfThisDevice();

}  // namespace hearth
