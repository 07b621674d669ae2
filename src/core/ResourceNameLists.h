#pragma once

#include <array>
#include <string_view>

// Families of items that code knows by name.
namespace hearth::ResourceNameLists {

namespace RewardBoxes {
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
inline constexpr std::string_view REWARD_BOX_VALENTINE = "REWARD_BOX_VALENTINE";
inline constexpr std::string_view START_REWARD_BOX5 = "START_REWARD_BOX5";
inline constexpr std::string_view START_REWARD_BOX6 = "START_REWARD_BOX6";

// Those that the player can come by at any time: not the last three.
inline constexpr std::array All{REWARD_BOX,        REWARD_TOOLS_BOX,  PIGGY_BANK,        ENERGY_BOX,
                                START_REWARD_BOX1, START_REWARD_BOX2, START_REWARD_BOX3, REWARD_BROWN_WEB,
                                REWARD_GREEN_WEB,  REWARD_BLUE_WEB,   REWARD_RED_WEB};
}  // namespace RewardBoxes

namespace Currencies {
inline constexpr std::string_view EXP = "EXP";
inline constexpr std::string_view ENERGY = "ENERGY";
inline constexpr std::string_view COINS = "COINS";
inline constexpr std::string_view CRYSTALS = "CRYSTALS";
inline constexpr std::string_view TIME_SKIP_BOOSTER = "TIME_SKIP_BOOSTER";
inline constexpr std::string_view HELMET = "HELMET";
inline constexpr std::array All{EXP, ENERGY, COINS, CRYSTALS, TIME_SKIP_BOOSTER, HELMET};
}  // namespace Currencies

}  // namespace hearth::ResourceNameLists
