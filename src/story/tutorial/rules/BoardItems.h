#pragma once

#include <string_view>
#include <utility>
#include <vector>

#include "data/model/GridItem.h"

namespace hearth {

// What lies on the board that the player is on, in the words of a lesson: "two TOOLS of level 1", "a booster". Only
// what the player sees counts: nothing in a carton or a bubble, and no chest that is being opened. Of several the one
// in the first cell is meant.
namespace BoardItems {

using Item = Shared<GridItem>;

bool IsOf(const Item& item, std::string_view family, int level);

bool HasUid(int uid);
// The one to drag and the one to drop it on, which may lie under a web. None twice when there are no two.
std::pair<Item, Item> FindMergePair(std::string_view family, int level);
// Unlocked means free of webs.
Item FindUnlocked(std::string_view family, int level);
int CountUnlocked(std::string_view family, int level);

std::vector<Item> FindBoosters();
// What this booster should be used on: a generator of one of these families, else something that is no generator, else
// any other generator; of each the highest.
Item FindBoosterTarget(const BoosterItemResource& booster, const std::vector<std::string>& families);

}  // namespace BoardItems

}  // namespace hearth
