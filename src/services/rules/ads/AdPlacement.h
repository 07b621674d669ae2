#pragma once

#include <string>
#include <string_view>

#include "protocol/record/CatalogRecords.h"

namespace hearth {

// A place in the game where an advertisement is shown has a name, by which the server, the ad service and the
// statistics know it, and an ad type, by which the marketing services count it.
namespace AdPlacement {

std::string Name(AdPlacementKind placement);
// "unknown" for a name that no advertisement has.
std::string_view GetAdType(std::string_view name);

}  // namespace AdPlacement

}  // namespace hearth
