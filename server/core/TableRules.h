#pragma once

#include "server/core/Content.h"
#include "server/core/TableRows.h"

namespace hearth::server {

// Adds what doesn't fit together in the tables, so that somebody couldn't go on playing. Each field can be read by
// then.
void CheckRules(const Content& content, const TablePlace& tables);

}  // namespace hearth::server
