#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "server/core/Session.h"

namespace hearth::server {

// The game asks for the next marathon when the pause after the last one is over. So it lasts until the player's level
// is high enough.
void UpdateMarathonPause(Session& session);

// While a gift marathon runs, and some minutes longer, its next step is taken by buying this.
void AddMarathonProduct(Session& session, CatalogSectionStructure& section);

// Gives the awards of the step that comes next, and moves on.
std::vector<GenericAwardStructure> TakeMarathonStep(Session& session);

// The awards of the step that is sold under this key; nothing when it is none. What was paid for is given also when the
// marathon has ended meanwhile.
std::optional<std::vector<GenericAwardStructure>> TakePaidMarathonStep(Session& session, std::string_view paymentKey);

}  // namespace hearth::server
