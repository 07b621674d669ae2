#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "board/screen/SlotCell.h"

namespace hearth {

// Where on the screen the things lie that a lesson speaks of. Of several the one in the first slot is meant; none when
// there is no such thing. What can be learnt without the screen is in BoardItems.
namespace TutorialBoardHelper {

Ref<SlotCell> FindSlot(const Shared<GridItem>& item);
// That of the item to drag, and of the one to drop it on. Either both or none.
using SlotPair = std::pair<Ref<SlotCell>, Ref<SlotCell>>;
SlotPair FindMergeSlots(std::string_view family, int level);
SlotPair FindBoosterSlots(const std::vector<std::string>& families);

// These ask what is seen: while something flies to its place, it is not there yet.

bool HasUsableItem(std::string_view family, int level);
bool HasBench(std::string_view family, int level);

// A chest that can be unlocked now.
Ref<SlotCell> FindClosedGenerator();
bool HasFreeSlot();
// The item nearest the middle of the board that can be taken into the hand.
Ref<SlotCell> FindNearestItemSlot();

}  // namespace TutorialBoardHelper

}  // namespace hearth
