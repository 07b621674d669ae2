#pragma once

#include "economy/screen/bank/sections/BaseBankSection.h"

namespace hearth {

// The flash sale in the colours of an event: while the shop's column has one of these, the sale stands in it.
class EventSection : public BaseBankSection {
    BOOST_DESCRIBE_CLASS(EventSection, (BaseBankSection), (), (), ())

protected:
    bool Fill() override;
};

}  // namespace hearth
