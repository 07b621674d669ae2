#pragma once

namespace hearth::ExitConfirmation {

// The player wants to leave: the first call says to press once more, the second within two seconds ends the game.
void RequestExit();
void Quit();

}  // namespace hearth::ExitConfirmation
