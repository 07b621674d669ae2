/*
 * Shows one shop product in a window and passes a tap on the buy button on to the bank.
 * ShowProduct looks the product up and fills the picture, cells and texts before opening, and
 * product_ keeps it until OnBuyButtonClick needs it.
 */
#include "economy/screen/promotions/ProductOfferPopup.h"

#include "core/GameRegister.h"
#include "data/resources/ResourceManager.h"
#include "economy/screen/StorePrices.h"
#include "economy/screen/bank/BankMenu.h"
#include "economy/screen/bank/cells/AwardCells.h"
#include "engine/base/Log.h"
#include "engine/content/ComponentType.h"
#include "engine/ui/Text.h"
#include "ui/helpers/SpriteStore.h"
#include "ui/popups/Windows.h"
#include "ui/prices/PriceFormatter.h"

namespace hearth {

bool ProductOfferPopup::ShowProduct(const std::string& paymentKey, const std::string& saleValue) {
    if (IsAnimating()) return false;
    product_ = GameRegister::Get<ResourceManager>().GetPayment(paymentKey);
    if (!product_) {
        LogError("there is no product " + paymentKey + " to offer");
        return false;
    }
    const std::vector<GenericAwardStructure> awards = PriceFormatter::ParsePaymentParams(product_->paymentParams);
    // One thing is shown as a picture with its count, several as cells: with three awards the
    // picture and the count go and all three fill cells; with none the icon stays without a
    // number.
    const bool isOne = awards.size() <= 1;
    picture->Object().SetActive(isOne);
    picture->SetSprite(SpriteStore::GetSprite(product_->iconName));
    countText->SetText(awards.size() == 1 ? std::to_string(awards.front().count) : "");
    ShowAwards(awardCells, isOne ? std::vector<GenericAwardStructure>() : awards);
    priceText->SetText(StorePrices::TextOf(*product_));
    saleValueText->SetText(saleValue);
    Open();
    return true;
}

void ProductOfferPopup::OnBuyButtonClick() {
    if (IsAnimating()) return;
    Windows::Find<BankMenu>()->OnCellClick(product_);
    Close();
}

}  // namespace hearth
