#pragma once

#include "server/core/Session.h"

namespace hearth::server {

// Takes events away that are over and begins those for which the player is ready.
void UpdateEvents(Session& session);

// Turns the points of an event's track into levels.
void LevelUpEvent(Session& session, int boardId);

// Opens the paid track.
void ActivateBattlePass(Session& session, int boardId);

}  // namespace hearth::server
