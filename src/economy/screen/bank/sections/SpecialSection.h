#pragma once

#include <string>

#include "data/resources/PaymentResource.h"
#include "economy/screen/bank/sections/BaseBankSection.h"
#include "engine/record/Shared.h"

namespace hearth {

class PriceTag;
class Text;

// One pack for real money that has a place of its own in the column, as long as the server offers it. A layout puts it
// there and says which it is: payment="hearthfold.offer.starter".
class SpecialSection : public BaseBankSection {
    BOOST_DESCRIBE_CLASS(SpecialSection, (BaseBankSection), (payment, Price, Timer, OnButtonClick), (), ())

public:
    std::string payment;
    Ref<PriceTag> Price;
    Ref<Text> Timer;

    void OnButtonClick();
    void UpdateEverySecond() override;

protected:
    bool Fill() override;

private:
    Shared<const PaymentResource> product_;
    int end_ = 0;  // server time
};

}  // namespace hearth
