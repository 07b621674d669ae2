#pragma once

#include <filesystem>
#include <vector>

#include "server/core/Content.h"
#include "server/core/TablePlaces.h"

namespace hearth::server {

// Items, pictures and texts of which a row of the tables speaks and that aren't there, and what the game would show
// wrongly. `folder` is that of all content: pictures and texts lie beside the tables.
std::vector<TableMistake> FindMissingNames(const Content& content, const std::filesystem::path& folder);

}  // namespace hearth::server
