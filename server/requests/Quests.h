#pragma once

#include "server/core/Session.h"

namespace hearth::server {

// Opens what nobody has to wait for, and what the completed quests lead to by the tables as they are now. Answers the
// new ones.
std::vector<int> OpenQuests(Session& session, int boardId = 0);

}  // namespace hearth::server
