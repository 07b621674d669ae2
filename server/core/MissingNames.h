#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "server/core/Content.h"

namespace hearth::server {

// Something that a row of the tables speaks of and that isn't there: an item, a picture, a text of one language.
struct MissingName {
    std::string file;  // below content/
    int line;          // 0: the file as a whole
    std::string what;
};

// `folder` is that of all content: pictures and texts lie beside the tables.
std::vector<MissingName> FindMissingNames(const Content& content, const std::filesystem::path& folder);

}  // namespace hearth::server
