/*
 * Names the item families as compile-time constants, so that code refers to them by identifier and
 * a typing error there fails to compile. Each identifier repeats its text exactly. The constants
 * are views of string literals, which last for the whole run, so they can be copied and kept
 * freely. Reward boxes and currencies each have an `All` array to loop over; ordinary families
 * have none.
 */
#pragma once

#include <array>
#include <string_view>

// Families of items that code knows by name.
namespace hearth::ResourceNameLists {

namespace RewardBoxes {
// Compare whole names, not parts of them: this text also begins REWARD_BOX_VALENTINE and stands
// inside START_REWARD_BOX1.
inline constexpr std::string_view REWARD_BOX = "REWARD_BOX";
inline constexpr std::string_view REWARD_TOOLS_BOX = "REWARD_TOOLS_BOX";
inline constexpr std::string_view PIGGY_BANK = "PIGGY_BANK";
inline constexpr std::string_view ENERGY_BOX = "ENERGY_BOX";
inline constexpr std::string_view START_REWARD_BOX1 = "START_REWARD_BOX1";
inline constexpr std::string_view START_REWARD_BOX2 = "START_REWARD_BOX2";
inline constexpr std::string_view START_REWARD_BOX3 = "START_REWARD_BOX3";
inline constexpr std::string_view REWARD_BROWN_WEB = "REWARD_BROWN_WEB";
inline constexpr std::string_view REWARD_GREEN_WEB = "REWARD_GREEN_WEB";
inline constexpr std::string_view REWARD_BLUE_WEB = "REWARD_BLUE_WEB";
inline constexpr std::string_view REWARD_RED_WEB = "REWARD_RED_WEB";
// This one and the next two are left out of `All`, so code that loops over the array doesn't meet
// them. A new constant has to be entered there by hand as well; the array's length then follows
// from its entries.
inline constexpr std::string_view REWARD_BOX_VALENTINE = "REWARD_BOX_VALENTINE";
// The numbers go from 3 to 5, so these names can't be made by counting up.
inline constexpr std::string_view START_REWARD_BOX5 = "START_REWARD_BOX5";
inline constexpr std::string_view START_REWARD_BOX6 = "START_REWARD_BOX6";

// Those that the player can come by at any time: not the last three.
inline constexpr std::array All{REWARD_BOX,        REWARD_TOOLS_BOX,  PIGGY_BANK,        ENERGY_BOX,
                                START_REWARD_BOX1, START_REWARD_BOX2, START_REWARD_BOX3, REWARD_BROWN_WEB,
                                REWARD_GREEN_WEB,  REWARD_BLUE_WEB,   REWARD_RED_WEB};
}  // namespace RewardBoxes

namespace Currencies {
// ENERGY here is a different name from ENERGY_BOX among the reward boxes.
inline constexpr std::string_view EXP = "EXP";
inline constexpr std::string_view ENERGY = "ENERGY";
inline constexpr std::string_view COINS = "COINS";
inline constexpr std::string_view CRYSTALS = "CRYSTALS";
inline constexpr std::string_view TIME_SKIP_BOOSTER = "TIME_SKIP_BOOSTER";
inline constexpr std::string_view HELMET = "HELMET";
// Has the same name as the array of the reward boxes, so code that opens both namespaces with
// `using` must still say which `All` it means.
inline constexpr std::array All{EXP, ENERGY, COINS, CRYSTALS, TIME_SKIP_BOOSTER, HELMET};
}  // namespace Currencies

// Ordinary ones. A name that is spelled wrongly is so in the configuration too.
namespace ItemFamilies {
inline constexpr std::string_view COFFEE_CUP = "COFFEE_CUP";
inline constexpr std::string_view BASIC_TOOLS = "BASIC_TOOLS";
inline constexpr std::string_view LOGS = "LOGS";
inline constexpr std::string_view BASIC_TOOL_BOX = "BASIC_TOOL_BOX";
// Also the end of BASIC_TOOL_BOX, which is a family of its own; a search for part of a name would
// mix up the two.
inline constexpr std::string_view TOOL_BOX = "TOOL_BOX";
inline constexpr std::string_view CLEANING_CABINET = "CLEANING_CABINET";
inline constexpr std::string_view TOOLS = "TOOLS";
inline constexpr std::string_view KEROSENE_LAMP = "KEROSENE_LAMP";
inline constexpr std::string_view DRAWER = "DRAWER";
inline constexpr std::string_view FLOWER = "FLOWER";
// KEROSENE_LAMP ends with this text but is a separate family.
inline constexpr std::string_view LAMP = "LAMP";
inline constexpr std::string_view NAILS = "NAILS";
inline constexpr std::string_view FLOWER_POTS = "FLOWER_POTS";
inline constexpr std::string_view TREE = "TREE";
// The text has to stay as it is spelled here to match the configuration; correcting it in this
// place alone would break the match.
inline constexpr std::string_view WATERNING_POTS = "WATERNING_POTS";
inline constexpr std::string_view JEWELRY = "JEWELRY";
inline constexpr std::string_view BAGS = "BAGS";
inline constexpr std::string_view WALLPAPER = "WALLPAPER";
inline constexpr std::string_view BOOK = "BOOK";
inline constexpr std::string_view THREADS = "THREADS";
inline constexpr std::string_view BEES = "BEES";
inline constexpr std::string_view GLOVES = "GLOVES";
inline constexpr std::string_view CLEANING_TOOLS = "CLEANING_TOOLS";
inline constexpr std::string_view PAPER_REED = "PAPER_REED";
inline constexpr std::string_view TILE = "TILE";
inline constexpr std::string_view LOOM = "LOOM";
inline constexpr std::string_view MOTH = "MOTH";
inline constexpr std::string_view CANDLES = "CANDLES";
inline constexpr std::string_view DETERGENT = "DETERGENT";
inline constexpr std::string_view PAINT = "PAINT";
inline constexpr std::string_view FURNITURE = "FURNITURE";
inline constexpr std::string_view DOG = "DOG";
inline constexpr std::string_view KITCHENWARE = "KITCHENWARE";
inline constexpr std::string_view BUILDING_MATERIALS = "BUILDING_MATERIALS";
inline constexpr std::string_view STATIONERY = "STATIONERY";
inline constexpr std::string_view TRAVELS = "TRAVELS";
inline constexpr std::string_view SANDBOX = "SANDBOX";
}  // namespace ItemFamilies

}  // namespace hearth::ResourceNameLists
