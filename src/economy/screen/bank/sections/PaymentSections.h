#pragma once

#include "economy/screen/bank/sections/BaseBankSection.h"

namespace hearth {

// Crystals for real money; without such packs, some for watching videos, if the server allows it.
class DiamondsSection : public BaseBankSection {
    BOOST_DESCRIBE_CLASS(DiamondsSection, (BaseBankSection), (), (), ())

protected:
    bool Fill() override;
};

// Several things together for real money.
class BundlesBankSection : public BaseBankSection {
    BOOST_DESCRIBE_CLASS(BundlesBankSection, (BaseBankSection), (), (), ())

protected:
    bool Fill() override;
};

}  // namespace hearth
