#pragma once

namespace hearth {

struct EnterAccountStructure;

// What the game does when the server has let the player in, one thing after another. One that fails ends itself alone.
void RunLoginSteps(const EnterAccountStructure& account);

}  // namespace hearth
