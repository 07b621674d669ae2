#pragma once

#include <string>
#include <string_view>

namespace hearth {

class IScreenplayContext;
struct ScreenplayActResource;

// What screenplays tell their authors. Lines begin with the one that is played, "Screenplay#10010(Q#1001): ".
namespace ScreenplayLog {

std::string NameOf(const IScreenplayContext& context);
void Log(const IScreenplayContext& context, std::string_view text);  // while the game is being made
void Warn(const IScreenplayContext& context, std::string_view text);
void Error(const IScreenplayContext& context, std::string_view text);
// A fault in a row of the table; a warning only where players are.
void Validation(const ScreenplayActResource& row, std::string_view text);

}  // namespace ScreenplayLog

}  // namespace hearth
