#pragma once

#include "data/resources/QuestResource.h"

namespace hearth {

// Leads the player to the quest's place in the home, leaving the board if need be, and opens its window there: that of
// a quest, or the one that tells which level it needs. A quest without a place has its window wherever the player is.
// `completesIt` presses the window's button too.
void GoToQuest(const Shared<QuestResource>& quest, bool completesIt = false);
// Only leads the view there, if there is such a place.
void LookAtQuest(const Shared<QuestResource>& quest);

}  // namespace hearth
