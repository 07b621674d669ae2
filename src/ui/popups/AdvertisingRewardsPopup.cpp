/*
 * Shows what an advertisement has brought and offers the next one, if there is one. Show stores
 * the offer with its callbacks and sets the whole layout before opening; with a next video the
 * buttons wait for the timer. Each way out takes its callback from the stored offer.
 */
#include "ui/popups/AdvertisingRewardsPopup.h"

#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "engine/content/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "services/rules/ads/AdvertisingBehaviour.h"
#include "ui/hud/Hud.h"
#include "ui/widgets/AnimatedTimer.h"

namespace hearth {

HEARTHFOLD_COMPONENT(AdvertisingRewardsPopup);

void AdvertisingRewardsPopup::Show(Offer offer) {
    // While the window moves, the new offer is dropped and the old one stays.
    if (IsAnimating()) return;
    offer_ = std::move(offer);
    // Both labels get the same text; the product type decides which container is seen, and for any
    // other type neither is.
    coinsReward_->SetText(offer_.collected);
    creditsReward_->SetText(offer_.collected);
    addedReward_->SetText(offer_.added);
    const bool areCoins = offer_.productType == BankProductType::COINS_ADS;
    const bool areCredits = offer_.productType == BankProductType::CREDITS_ADS;
    coinsContainer_->SetActive(areCoins);
    coinsIcon_->SetActive(areCoins);
    creditsContainer_->SetActive(areCredits);
    creditsIcon_->SetActive(areCredits);

    UpdateWatchButton();
    watchBtn_->Object().SetActive(false);
    timer_->SetActive(offer_.hasNext);
    next_->SetActive(offer_.hasNext);
    collectRewardBtn_->Object().SetActive(!offer_.hasNext);
    Open();
    // Without a next video the reward can be collected at once and no timer runs.
    if (!offer_.hasNext) return;
    animatedTimer_->StartTimer({this, [this] {
                                    timer_->SetActive(false);
                                    watchBtn_->Object().SetActive(true);
                                    collectRewardBtn_->Object().SetActive(true);
                                }});
}

void AdvertisingRewardsPopup::UpdateWatchButton() {
    watchBtn_->SetInteractable(GameRegister::Get<AdvertisingBehaviour>().IsRewardedVideoAvailable());
}

void AdvertisingRewardsPopup::OnFirstActive() {
    // Availability can change while the window is open, so the button follows it; whether it is
    // visible is decided by Show and the timer.
    GameRegister::Get<AdvertisingBehaviour>().AddCallbackOnRewardedVideoAvailable(
        {this, [this](bool) { UpdateWatchButton(); }});
}

void AdvertisingRewardsPopup::OnFrame() {
    if (!timer_->IsActive()) return;
    // The cast cuts off fractions: 4.9 seconds left are shown as 4.
    timerTitle_->SetText(LocalizedText::Localize("AdvertisingRewardsTimerTitle") + " " +
                         std::to_string(static_cast<int>(animatedTimer_->TimeLeft())) + " " +
                         LocalizedText::Localize("SecondsShort"));
}

// What was promised is done once: taken out of the offer, a second tap finds nothing.

void AdvertisingRewardsPopup::OnWatch() {
    if (!IsAnimating()) Close(std::exchange(offer_.onWatch, nullptr));
}

void AdvertisingRewardsPopup::OnCollect() {
    if (IsAnimating()) return;
    // The reward is collected before the window closes; opening the bank is left to the callback
    // given to Close.
    std::exchange(offer_.onCollect, nullptr).CallIfAlive();
    Close([] { Hud::Get().OpenBank(); });
}

void AdvertisingRewardsPopup::OnBack() {
    if (!IsAnimating()) Close(std::exchange(offer_.onLeft, nullptr));
}

}  // namespace hearth
