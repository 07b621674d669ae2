#pragma once

#include <filesystem>
#include <map>
#include <string>

namespace hearth {

// The folder with everything a designer sets: content/ of the project that this program was built from, or the one that
// the environment names in HEARTHFOLD_CONTENT.
const std::filesystem::path& ContentFolder();

// All files with this extension (".xml") in a folder of content/ and the folders in it, by their names without folder
// and extension. What asks for a file by a name looks it up here, and never makes a path of the name.
std::map<std::string, std::filesystem::path, std::less<>> ContentFiles(const std::string& folder,
                                                                       const std::string& extension);

// How messages call a file: "content/layouts/shop.xml".
std::string NameOfContent(const std::filesystem::path& file);

}  // namespace hearth
