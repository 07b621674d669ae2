#pragma once

#include "server/core/Session.h"

namespace hearth::server {

// What the player has reached and not taken comes with the next log-in.
void EndEvents(Session& session);

// The next one in turn, when none is running and the player has its level. Its board gives numbers to new items, so
// this is only for answers after which the game takes the whole profile.
void BeginNextEvent(Session& session);

// Whether a state that follows from the profile of this stamp shows the event's board, and not that of an earlier time.
bool IsEventShownBy(Session& session, int boardId, int stamp);

// Adds to the event's track and turns points into levels.
void AddEventPoints(Session& session, int boardId, int points);

// Opens the paid track. When that event is over, the one that runs now gets it: it was paid for.
void ActivateBattlePass(Session& session, int boardId);

}  // namespace hearth::server
