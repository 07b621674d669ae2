#pragma once

#include "economy/screen/bank/cells/BaseProductCellBehaviour.h"

namespace hearth {

// Energy in the window that sells nothing else.
class EnergyPurchaseCellBehaviour : public BaseProductCellBehaviour {
    BOOST_DESCRIBE_CLASS(EnergyPurchaseCellBehaviour, (BaseProductCellBehaviour), (), (), ())

public:
    using BaseProductCellBehaviour::IsOnItsWay;

protected:
    void ShowProduct() override;
    PurchaseOrder Order() const override;
    void OnBought(bool isBought) override;
};

}  // namespace hearth
