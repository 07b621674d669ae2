#pragma once

#include <memory>

#include "story/tutorial/rules/TutorialScript.h"

namespace hearth {

class BaseTutorial;

namespace TutorialScriptRegistry {

// What is taught on this board; none for most of them.
std::unique_ptr<TutorialScript> GetScript(int boardId, BaseTutorial& tutorial);

}  // namespace TutorialScriptRegistry

}  // namespace hearth
