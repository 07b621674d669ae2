#pragma once

#include <string>

namespace hearth {

// Shows one thing of content/ by its name: a layout as it is, a sprite large and as small as on the board.
// Throws when nothing has that name.
void Look(const std::string& name);

}  // namespace hearth
