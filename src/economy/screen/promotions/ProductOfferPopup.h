#pragma once

#include <string>
#include <vector>

#include "data/resources/PaymentResource.h"
#include "ui/popups/PopupWindow.h"
#include "ui/widgets/CommonRewardCell.h"

namespace hearth {

class Text;

// One product of the shop, larger than life: what it gives, how much less it costs, and its price.
class ProductOfferPopup : public PopupWindow {
    BOOST_DESCRIBE_CLASS(ProductOfferPopup, (PopupWindow),
                         (picture, countText, awardCells, priceText, saleValueText, timerText, OnBuyButtonClick, Hide),
                         (), ())

public:
    Ref<Image> picture;  // of what it gives, and how much of it
    Ref<Text> countText;
    std::vector<Ref<CommonRewardCell>> awardCells;  // in their place, when it gives several things
    Ref<Text> priceText;
    Ref<Text> saleValueText;  // on the badge
    Ref<Text> timerText;      // perhaps none

    void OnBuyButtonClick();
    virtual void Hide() { Close(); }

protected:
    void OnBack() override { Hide(); }

    // False, with a log line, when there is no such product.
    bool ShowProduct(const std::string& paymentKey, const std::string& saleValue);

private:
    Shared<const PaymentResource> product_;
};

}  // namespace hearth
