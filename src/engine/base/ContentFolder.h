#pragma once

#include <filesystem>

namespace hearth {

// The folder with everything a designer sets: content/ of the project that this program was built from, or the one that
// the environment names in HEARTHFOLD_CONTENT.
const std::filesystem::path& ContentFolder();

}  // namespace hearth
