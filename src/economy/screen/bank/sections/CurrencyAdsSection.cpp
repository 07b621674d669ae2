/*
 * Gathers the active payments of one kind that are paid with videos into chain_, and plays them in
 * order. A click watches step 0; a purchase that goes through opens a popup, from which the player
 * watches the next step or lets what was earned fly to its counter. Button and timer follow from
 * the time of the latest purchase in the chain and are redrawn each second. Watch takes an index
 * into chain_, AmountOf and OnWatched a number of videos done.
 */
#include "economy/screen/bank/sections/CurrencyAdsSection.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "core/time/DurationFormatter.h"
#include "data/model/ServerClock.h"
#include "data/resources/ResourceManager.h"
#include "economy/rules/BuyAfterVideo.h"
#include "economy/rules/PaymentController.h"
#include "economy/screen/bank/BankMenu.h"
#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "services/rules/ads/AdvertisingBehaviour.h"
#include "ui/hud/TopMenu.h"
#include "ui/popups/AdvertisingRewardsPopup.h"
#include "ui/popups/Windows.h"

namespace hearth {

HEARTHFOLD_COMPONENT(CurrencyAdsSection);

bool CurrencyAdsSection::Fill() {
    chain_.clear();
    for (const Shared<const PaymentResource>& payment : GameRegister::Get<ResourceManager>().AllPayments())
        if (payment->isActive && payment->paymentType == kind &&
            PaymentController::GetPrice(payment, AssetKind::ADVERTISING) > 0)
            chain_.push_back(payment);
    for (std::size_t i = 0; i < numbersCurrency.size(); ++i) {
        // Labels beyond the end of the chain are hidden. Payments of 5, 10 and 15 show as 5, 15
        // and 30.
        numbersCurrency[i]->Object().SetActive(i < chain_.size());
        if (i < chain_.size()) numbersCurrency[i]->SetText(std::to_string(AmountOf(i + 1)));
    }
    UpdateButton();
    return !chain_.empty();
}

void CurrencyAdsSection::OnFirstActive() {
    GameRegister::Get<AdvertisingBehaviour>().AddCallbackOnRewardedVideoAvailable(
        {this, [this](bool) { UpdateButton(); }});
}

// steps may be at most chain_.size(), since the index is not checked here.
int CurrencyAdsSection::AmountOf(std::size_t steps) const {
    int amount = 0;
    for (std::size_t i = 0; i < steps; ++i) amount += PaymentResource::ParseIntAfterColon(chain_[i]->paymentParams);
    return amount;
}

// Counted from the last video.
std::int64_t CurrencyAdsSection::SecondsOfRest() const {
    // The value read for each payment is used as the server time of its purchase, with 0 for none.
    // The cooldown of the first step counts for the whole chain: with the last purchase at 1000, a
    // cooldown of 600 and the clock at 1300, 300 seconds remain.
    int last = 0;
    for (const Shared<const PaymentResource>& step : chain_)
        last = std::max(last, GameRegister::Get<PaymentController>().GetOfferPaymentCount(step->paymentKey));
    if (chain_.empty() || last == 0) return 0;
    return last + chain_.front()->CooldownSeconds() - GameRegister::Get<ServerClock>().Now();
}

void CurrencyAdsSection::UpdateEverySecond() {
    UpdateButton();
}

void CurrencyAdsSection::UpdateButton() {
    const std::int64_t rest = SecondsOfRest();
    available->SetActive(rest <= 0);
    notAvailable->SetActive(rest > 0);
    timer->SetText(DurationFormatter::FormatCountdown(rest));
    btnWatch->SetInteractable(rest <= 0 && GameRegister::Get<AdvertisingBehaviour>().IsRewardedVideoAvailable());
}

void CurrencyAdsSection::OnClick() {
    Watch(0);
}

// Does not look at SecondsOfRest: the rest begins with the first video, and later steps must still
// go through. If step 0 fails there is nothing to give; if a later one fails, the earlier gains
// fly.
void CurrencyAdsSection::Watch(std::size_t step) {
    PurchaseOrder order{
        .resource = chain_.at(step),
        .placement = kind == BankProductType::COINS_ADS ? AdPlacementKind::CoinsAds : AdPlacementKind::CreditsAds,
        .showsAwards = true};
    BuyAfterVideo(std::move(order), {this, [this, step](bool isBought) {
                                         if (isBought)
                                             OnWatched(step + 1);
                                         else if (step > 0)
                                             LetFly();
                                     }});
}

// What was earned so far is the player's, whether there is another video or not.
void CurrencyAdsSection::OnWatched(std::size_t steps) {
    // The number of videos done is also the index of the next one, so the popup can hand it to
    // Watch as it is.
    const bool hasNext = steps < chain_.size();
    const Action show{this, [=, this] {
                          Windows::Find<AdvertisingRewardsPopup>()->Show(
                              {.productType = kind,
                               .hasNext = hasNext,
                               .collected = Format("+{0}", AmountOf(steps)),
                               .added = hasNext ? Format("+{0}", AmountOf(steps + 1) - AmountOf(steps)) : "",
                               .onWatch = {this, [=, this] { Watch(steps); }},
                               .onCollect = {this, &CurrencyAdsSection::LetFly},
                               .onLeft = {this, &CurrencyAdsSection::LetFly}});
                      }};
    Windows::Find<BankMenu>()->Hide(show);
}

void CurrencyAdsSection::LetFly() {
    // The call returns an action, and the last pair of brackets runs it.
    TopMenu::Get().GetTweensFromCenter(kind == BankProductType::CREDITS_ADS, kind == BankProductType::COINS_ADS,
                                       false)();
}

}  // namespace hearth
