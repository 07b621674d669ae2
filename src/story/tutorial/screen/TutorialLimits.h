#pragma once

namespace hearth::TutorialLimits {

// From now on board and home ask the tutorials before the player merges, uses a generator or taps a quest's marker. One
// that isn't running allows everything.
void Connect();

}  // namespace hearth::TutorialLimits
