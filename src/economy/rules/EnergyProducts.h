#pragma once

#include <vector>

#include "protocol/record/CatalogRecords.h"

namespace hearth {

// Which of the products that give energy the player is shown, in the bank and in the window that sells nothing else.
namespace EnergyProducts {

// The first one that is paid in this way. One for a video isn't there when it is sold out, nor while the player has too
// much energy for it, if the server says so.
Shared<ProductStructure> FirstFor(const std::vector<Shared<ProductStructure>>& products, AssetKind kind);

}  // namespace EnergyProducts

}  // namespace hearth
