#pragma once

#include "server/core/Session.h"

namespace hearth::server {

// The player has this item for the first time: its collection has an award for that, and perhaps one for being whole.
void AddDiscovery(Session& session, int itemId);

}  // namespace hearth::server
