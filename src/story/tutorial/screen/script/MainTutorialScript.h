#pragma once

#include <memory>

#include "story/tutorial/rules/TutorialScript.h"

namespace hearth {

class BaseTutorial;

// The lessons of the main board: merging, taps, the first two orders, the first repair, and then whatever comes for the
// first time. It counts on what the server's tables put there for a new player.
namespace MainTutorialScript {

std::unique_ptr<TutorialScript> Create(BaseTutorial& tutorial);

}  // namespace MainTutorialScript

}  // namespace hearth
