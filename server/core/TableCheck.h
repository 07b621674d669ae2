#pragma once

#include <vector>

#include "server/core/Content.h"
#include "server/core/TableRows.h"

namespace hearth::server {

// What nobody could play by. Every text is read here once, so that no player ever meets one that can't be.
std::vector<Slip> FindSlips(const Content& content);

}  // namespace hearth::server
