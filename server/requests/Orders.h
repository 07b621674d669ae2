#pragma once

#include "server/core/Session.h"

namespace hearth::server {

Shared<QuestTasksStructure> OrdersOf(Session& session);

// Keeps as many orders open as there shall be, of different difficulty, that suit the player's level.
void FillOrders(Session& session);

}  // namespace hearth::server
