/*
 * Puts at most one cell each for crystals, a video and stars into the energy section, in that
 * order, with the product that EnergyProducts::FirstFor finds for each.
 */
#include "economy/screen/bank/sections/EnergySection.h"

#include "economy/rules/EnergyProducts.h"
#include "economy/screen/bank/cells/CatalogCells.h"
#include "engine/content/ComponentType.h"

namespace hearth {

HEARTHFOLD_COMPONENT(EnergySection);

void EnergySection::AddCells(const CatalogSectionStructure& section) {
    for (const AssetKind kind : {AssetKind::CREDITS, AssetKind::ADVERTISING, AssetKind::STARS})
        if (const auto product = EnergyProducts::FirstFor(section.products, kind))
            AddCell<EnergyCellBehaviour>().Init(product);
}

}  // namespace hearth
