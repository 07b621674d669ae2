#pragma once

#include "server/core/Session.h"

namespace hearth::server {

// Opens what nobody has to wait for, and what the completed quests lead to by the tables as they are now. Answers the
// new ones.
std::vector<int> OpenQuests(Session& session, int boardId = 0);

// Each repair leaves a photo in the diary, if the tables have one; also a repair that was done before they had it. True
// when there is a new one.
bool AddMissingPhotos(Session& session);

// A player of its level gets one; its price and borders are always those of the tables.
void UpdatePiggyBank(Session& session);

}  // namespace hearth::server
