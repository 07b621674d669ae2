#pragma once

#include "server/core/Session.h"

namespace hearth::server {

// It comes once, and what it waits for has come.
bool IsLetterDue(Session& session, const Gift& gift);

// What waits for the player at this log-in. The answer that tells of it may be lost.
void GiveGifts(Session& session);

// The game has the profile of this stamp. What it says first after a log-in tells whether it has heard of the gifts;
// later it has had other answers.
void ForgetGiftsSeen(Session& session, int stamp);

}  // namespace hearth::server
