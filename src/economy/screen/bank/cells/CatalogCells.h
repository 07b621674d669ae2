#pragma once

#include "economy/screen/bank/cells/BaseProductCellBehaviour.h"

namespace hearth {

// Something that is there anew every day, with its name.
class DailyDealsCellBehaviour : public BaseProductCellBehaviour {
    BOOST_DESCRIBE_CLASS(DailyDealsCellBehaviour, (BaseProductCellBehaviour), (TitleText), (), ())

public:
    Ref<Text> TitleText;

protected:
    void ShowProduct() override;
};

// One piece of each, for a few hours.
class FlashSaleCellBehaviour : public BaseProductCellBehaviour {
    BOOST_DESCRIBE_CLASS(FlashSaleCellBehaviour, (BaseProductCellBehaviour), (SoldOut), (), ())

public:
    Ref<SceneObject> SoldOut;

    void Init(const Shared<const ProductStructure>& product, int index);

protected:
    void ShowProduct() override;
    PurchaseOrder Order() const override;

private:
    int index_ = 0;  // in the sale; the server is told
};

// Energy for crystals or a video, or an item full of it.
class EnergyCellBehaviour : public BaseProductCellBehaviour {
    BOOST_DESCRIBE_CLASS(EnergyCellBehaviour, (BaseProductCellBehaviour), (), (), ())

protected:
    void ShowProduct() override;
};

}  // namespace hearth
