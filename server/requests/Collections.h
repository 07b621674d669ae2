#pragma once

#include "server/core/Session.h"

namespace hearth::server {

// The player has this item for the first time: its collection has an award for that, and perhaps one for being whole.
void AddDiscovery(Session& session, int itemId);
// The same for all that the player has had, if it isn't known yet: its collection may be newer, or have been lost.
void FillCollections(Session& session);

}  // namespace hearth::server
