#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace hearth {

// Makes a text unreadable for whoever only glances at it, in a form that other programs read too. The key travels with
// it, so nothing secret may rely on this.
namespace StringScrambler {

std::string Scramble(std::string_view text);
// None for what was never scrambled, or was damaged.
std::optional<std::string> Unscramble(std::string_view scrambled);
// Small ones, as many as chance says: what they are added to is never the same twice.
std::string RandomLetters(int least, int most);

}  // namespace StringScrambler

}  // namespace hearth
