#pragma once

#include <string_view>
#include <vector>

namespace hearth {

struct ConfigsPush;

// Puts a configuration into force: its tables into the ResourceManager and the EventBoardsConfig, its named parameters
// into the GameSettings. A table that it doesn't have stays as it was, and so does what is faulty. Answers whether all
// of it is in force.
bool ApplyConfiguration(const ConfigsPush& config);

// The named parameters that mean something.
std::vector<std::string_view> ParameterNames();

}  // namespace hearth
