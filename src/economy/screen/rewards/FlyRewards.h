#pragma once

#include <vector>

#include "engine/frame/Routine.h"

namespace hearth {

class RewardCell;
class SceneObject;

// Where the player finds what has come into the inbox of the main board: beside the orders, on an event's board behind
// the card that leads back, at home on the board.
SceneObject& PlaceOfMainInbox();

// Lets what a window hands over fly to where it goes: currencies to their counters, then items one after the other into
// the inbox beside the orders, or at home into the way to the board. Ends a moment after the last one has set out.
Routine FlyRewards(std::vector<Ref<RewardCell>> cells);

}  // namespace hearth
