#pragma once

#include <vector>

#include "engine/frame/Routine.h"

namespace hearth {

class RewardCell;
class SceneObject;

// Where the player finds what has come into the inbox of a board: beside the orders, on another board behind the card
// that leads there, at home on the board. Nearly all is for the main board, also when it is bought at an event.
SceneObject& PlaceOfInbox(int boardId = 0);

// Lets what a window hands over fly to where it goes: currencies to their counters, then items one after the other into
// the inbox beside the orders, or at home into the way to the board. Ends a moment after the last one has set out.
Routine FlyRewards(std::vector<Ref<RewardCell>> cells);

}  // namespace hearth
