#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "data/resources/CharacterWalkingRange.h"
#include "engine/base/Vector.h"

// How designers say in a table what an act of a screenplay does: flags with their values, "-p GardenGate -delay 0.5
// -track". A value ends where a hyphen and a letter follow, so that it may hold negative numbers but no such name; of
// two equal flags the first one counts. A short flag is also found in a longer one, -p in -points: the shorter one
// goes first.
namespace hearth::ActText {

struct Found {
    std::string_view value;  // without blanks around it
    std::size_t begin, end;  // with the two letters that ended it
};
std::optional<Found> Find(std::string_view text, std::string_view flag);

inline bool HasFlag(std::string_view text, std::string_view flag) {
    return Find(text, flag).has_value();
}
// Empty when it isn't there.
std::string GetString(std::string_view text, std::string_view flag);
std::optional<int> TryGetInt(std::string_view text, std::string_view flag);
// Whatever their sign, these count as positive.
int GetAbsInt(std::string_view text, std::string_view flag, int byDefault);
float GetAbsFloat(std::string_view text, std::string_view flag, float byDefault);
// A direction as we see the ground: "1.5, -2" is (1.5, 0, -2). More than two numbers throw.
std::optional<Vector3> GetLook(std::string_view text, std::string_view flag);

// Cut at commas and blanks, without empty pieces.
std::vector<std::string> Words(std::string_view text);
// "Katy, Emmy". Whoever nobody knows is left out.
std::vector<CharacterId> ParseCharacters(std::string_view text);

}  // namespace hearth::ActText
