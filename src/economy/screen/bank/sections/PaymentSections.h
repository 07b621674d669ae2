#pragma once

#include "data/resources/PaymentResource.h"
#include "economy/screen/bank/sections/BaseBankSection.h"

namespace hearth {

// Crystals for real money, or another currency if the layout says so: sells="COINS". Without packs of crystals, there
// are some for watching videos, if the server allows it.
class DiamondsSection : public BaseBankSection {
    BOOST_DESCRIBE_CLASS(DiamondsSection, (BaseBankSection), (sells), (), ())

public:
    BankProductType sells = BankProductType::CREDITS;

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
