#pragma once

#include "economy/screen/bank/sections/CatalogBankSection.h"

namespace hearth {

// Energy in three ways: for crystals, for a video, and an item for stars.
class EnergySection : public CatalogBankSection {
    BOOST_DESCRIBE_CLASS(EnergySection, (CatalogBankSection), (), (), ())

protected:
    void AddCells(const CatalogSectionStructure& section) override;
};

}  // namespace hearth
