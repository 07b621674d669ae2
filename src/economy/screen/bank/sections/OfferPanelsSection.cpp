/*
 * Builds a card for each offer that has not run out, lines the cards up in a snapping scroll view
 * and draws a dot for each. Selecting a card redraws the dots and reports its offer as shown. A
 * place in cards_ is also the index in the scroll view, so the two must keep the same order.
 */
#include "economy/screen/bank/sections/OfferPanelsSection.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "data/model/ServerClock.h"
#include "economy/rules/OfferService.h"
#include "economy/screen/bank/BankMenu.h"
#include "economy/screen/offers/OfferCard.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/Transform.h"
#include "engine/ui/SnapScrollView.h"
#include "engine/ui/Toggle.h"
#include "ui/popups/Windows.h"

namespace hearth {

HEARTHFOLD_COMPONENT(OfferPanelsSection);

void OfferPanelsSection::OnFirstActive() {
    scrollRect->Selected.Add(this, &OfferPanelsSection::OnSelected);
}

bool OfferPanelsSection::Fill() {
    cards_.clear();
    const OfferCard::CardAction onBuy([](OfferCard&) { Windows::Find<BankMenu>()->Hide(); });
    // One card running out refills the whole section, which also renews the dots and the indices.
    const OfferCard::CardAction onExpired{this, [this](OfferCard&) { Refresh(true); }};
    for (const OfferData& offer : GameRegister::Get<OfferService>().Offers()) {
        if (offer.expiryTime <= GameRegister::Get<ServerClock>().Now()) continue;
        cards_.push_back(&AddCell<OfferCard>());
        cards_.back()->Rect().SetAnchoredPosition({});
        cards_.back()->Init(offer, onBuy, onExpired);
    }
    // Going round in a circle needs at least two cards; a single one gets no dots either.
    scrollRect->SetEndless(cards_.size() > 1);
    scrollRect->Arrange(true);
    ShowIndicators();
    return !cards_.empty();
}

void OfferPanelsSection::ShowIndicators() {
    indicatorsPool->ReturnAll();
    for (std::size_t i = 0; cards_.size() > 1 && i < cards_.size(); ++i)
        indicatorsPool->Get<Toggle>(true, indicatorsContainer.Get())
            .SetOnQuietly(static_cast<int>(i) == scrollRect->SelectedIndex());
}

void OfferPanelsSection::OnSelected(int index) {
    ShowIndicators();
    // A negative index turns into a huge unsigned number, so this one check turns it away as well.
    if (static_cast<std::size_t>(index) >= cards_.size()) return;
    const std::string key = cards_[static_cast<std::size_t>(index)]->Key();
    OfferService& offers = GameRegister::Get<OfferService>();
    offers.AddShownOffer(key);
    offers.ReportOfferView(key, ProductReferer::ShopFlip);
}

void OfferPanelsSection::InstantScrollTo(const std::string& key) {
    const auto card = std::ranges::find_if(cards_, [&](const Ref<OfferCard>& one) { return one->Key() == key; });
    if (card != cards_.end()) scrollRect->ScrollTo(static_cast<int>(card - cards_.begin()), true);
}

}  // namespace hearth
