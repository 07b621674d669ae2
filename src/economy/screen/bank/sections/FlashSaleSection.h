#pragma once

#include "economy/rules/PurchaseOrder.h"
#include "economy/screen/bank/sections/CatalogBankSection.h"

namespace hearth {

class Button;
class PriceTag;

// Things for the board, cheap and for a few hours. The player can have others at once, for crystals or a video.
class FlashSaleSection : public CatalogBankSection {
    BOOST_DESCRIBE_CLASS(FlashSaleSection, (CatalogBankSection),
                         (RefreshByCreditsButton, RefreshByAdsButton, RefreshPrice, OnRefreshByCreditsClick,
                          OnRefreshByAdsClick),
                         (), ())

public:
    Ref<Button> RefreshByCreditsButton, RefreshByAdsButton;
    Ref<PriceTag> RefreshPrice;

    void OnRefreshByCreditsClick();
    void OnRefreshByAdsClick();

protected:
    void AddCells(const CatalogSectionStructure& section) override;
    void OnFirstActive() override;

private:
    void UpdateRefreshButtons();
    PurchaseOrder OrderFor(AssetKind kind) const;

    Shared<ProductStructure> refresh_;
    double unseenUntil_ = 0;  // what was restocked last; real time
};

}  // namespace hearth
