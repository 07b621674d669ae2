#pragma once

#include <filesystem>
#include <functional>
#include <string>

namespace hearth {

// Calls `found` for each "name = text" of the file, with its line; it answers false for a name that it knows already.
// What is wrong is logged with its line, and the rest is read all the same.
void ReadTexts(const std::filesystem::path& path,
               const std::function<bool(std::string name, std::string text, int line)>& found);

}  // namespace hearth
