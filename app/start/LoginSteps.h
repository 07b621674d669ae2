#pragma once

#include <span>
#include <string_view>

namespace hearth {

struct EnterAccountStructure;

// One thing that the game does when the server has let the player in. What belongs to a feature that is not built yet
// has no operation and is skipped.
struct LoginStep {
    std::string_view name;
    void (*run)(const EnterAccountStructure& account);
};

std::span<const LoginStep> AllLoginSteps();
// In their order; one that fails ends itself alone.
void RunLoginSteps(const EnterAccountStructure& account);

}  // namespace hearth
