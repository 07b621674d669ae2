#pragma once

#include "server/core/DeviceCopy.h"

namespace hearth {

// For the server that runs within the game: what is kept here of this player, when it is newer than that time.
std::optional<DeviceCopy> CopyOfThisDevice(int profileId, int newerThan);

}  // namespace hearth
