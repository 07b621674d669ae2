/*
 * Shows the one payment named by the layout for as long as an active offer has the same key. Fill
 * finds both, keeps the product and the end time, and lays out the awards and the price. The tick
 * each second then counts down to that end and closes the section, while a click hands the product
 * to the bank.
 */
#include "economy/screen/bank/sections/SpecialSection.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "core/time/DurationFormatter.h"
#include "data/model/ServerClock.h"
#include "data/resources/ResourceManager.h"
#include "economy/rules/OfferService.h"
#include "economy/screen/StorePrices.h"
#include "economy/screen/bank/BankMenu.h"
#include "engine/content/ComponentType.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Text.h"
#include "ui/popups/Windows.h"
#include "ui/prices/PriceFormatter.h"
#include "ui/prices/PriceTag.h"
#include "ui/widgets/CommonRewardCell.h"

namespace hearth {

HEARTHFOLD_COMPONENT(SpecialSection);

bool SpecialSection::Fill() {
    product_ = GameRegister::Get<ResourceManager>().GetPayment(payment);
    const std::vector<OfferData> offers = GameRegister::Get<OfferService>().ActiveOffers();
    const auto offer = std::ranges::find(offers, payment, &OfferData::purchaseKey);
    // Both must be there, and this is settled before the offer is read or a cell added.
    if (!product_ || offer == offers.end()) return false;
    end_ = offer->expiryTime;
    for (const GenericAwardStructure& award : PriceFormatter::ParsePaymentParams(product_->paymentParams))
        AddCell<CommonRewardCell>().Init(award);
    Price->ShowText(StorePrices::TextOf(*product_));
    return true;
}

void SpecialSection::UpdateEverySecond() {
    const std::int64_t left = end_ - GameRegister::Get<ServerClock>().Now();
    Timer->SetText(DurationFormatter::FormatCountdown(left));
    if (left <= 0) Close();
}

void SpecialSection::OnButtonClick() {
    Sounds::Get().Play("Click");
    Windows::Find<BankMenu>()->OnCellClick(product_);
}

}  // namespace hearth
