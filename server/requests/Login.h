#pragma once

#include "server/core/Session.h"

namespace hearth::server {

// What must reach the game before its first profile: the time, and the tables without which a board is only numbers.
void Greet(Session& session);

// Counts the log-in, and tells the day since the player's first one.
void CountLogin(Session& session);

// What is told at log-in beside the profile.
Shared<EnterAccountStructure> EnterAccountOf(Session& session);

}  // namespace hearth::server
