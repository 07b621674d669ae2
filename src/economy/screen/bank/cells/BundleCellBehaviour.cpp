/*
 * Shows a bundle on its card and hands a tap on to the bank. Init fills every part and keeps the
 * product; OnBuyClick passes that to BankMenu::OnCellClick, which decides how it is paid, so Init
 * has to come before the first tap.
 */
#include "economy/screen/bank/cells/BundleCellBehaviour.h"

#include "core/LocalizedText.h"
#include "economy/screen/StorePrices.h"
#include "economy/screen/bank/BankMenu.h"
#include "economy/screen/bank/cells/AwardCells.h"
#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/helpers/SpriteStore.h"
#include "ui/popups/Windows.h"
#include "ui/prices/PriceFormatter.h"
#include "ui/prices/PriceTag.h"

namespace hearth {

HEARTHFOLD_COMPONENT(BundleCellBehaviour);

void BundleCellBehaviour::Init(const Shared<const PaymentResource>& product) {
    product_ = product;
    ShowAwards(itemCells, PriceFormatter::ParsePaymentParams(product->paymentParams));
    icon->SetSprite(SpriteStore::GetSprite(product->iconName));
    titleText->SetText(LocalizedText::Localize(product->iconName + "Key"));
    Price->ShowText(StorePrices::TextOf(*product));
    // A discount of "20" gives 20, and one that isn't a number gives 0. The badge doesn't depend
    // on this number but on whether there is an earlier price to show.
    const int discount = ParseInt(product->discount).value_or(0);
    ShowDiscount(discount, StorePrices::TextBefore(*product, discount), *discountText, *oldPriceText);
}

void BundleCellBehaviour::OnBuyClick() {
    Sounds::Get().Play("Click");
    Windows::Find<BankMenu>()->OnCellClick(product_);
}

}  // namespace hearth
