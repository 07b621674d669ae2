#pragma once

#include "server/core/Session.h"

namespace hearth::server {

// Balances change at once; items wait at the end of the board's inbox. Answers what was given, each item with its uid.
std::vector<GenericAwardStructure> Give(Session& session, const std::vector<GenericAwardStructure>& awards,
                                        int boardId = 0);

// The energy that time has given back until now. To be called before the player gets more, which may go above what time
// gives. It makes no difference that the game counts it too.
void RestoreEnergy(Session& session);

// Takes it, or throws the Refusal for being short of it. Kinds that are no balance cost nothing here.
void Pay(Session& session, AssetKind kind, int amount);

// An index, by the chances.
std::size_t DrawWeighted(Random& random, const std::vector<std::pair<int, float>>& choice);

}  // namespace hearth::server
