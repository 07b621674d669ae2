/*
 * Shows one of two promotions and tells its service how the player answered. The promotion field
 * picks the service, which knows the reward, whether the button may be seen and when to ask;
 * OfferAll starts a waiting routine for each window whose time has come.
 */
#include "economy/screen/promotions/PromotionPopup.h"

#include "core/GameRegister.h"
#include "core/Wait.h"
#include "economy/rules/promotions/PromotionService.h"
#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "engine/ui/Text.h"
#include "ui/hud/ScreenStateQuery.h"
#include "ui/popups/Windows.h"

namespace hearth {

HEARTHFOLD_COMPONENT(PromotionPopup);

PromotionService& PromotionPopup::Service() const {
    if (promotion == Promotion::RateApp) return GameRegister::Get<RateAppService>();
    return GameRegister::Get<CrossPromoService>();
}

bool PromotionPopup::IsOffered() const {
    return Service().IsButtonAvailable();
}

std::string PromotionPopup::ButtonText() const {
    return Format("+{0}", Service().RewardCount());
}

void PromotionPopup::Show() {
    countText->SetText(std::to_string(Service().RewardCount()));
    Open();
}

void PromotionPopup::Hide() {
    Service().AskAtNextLevel();
    Close();
}

void PromotionPopup::OnStartClick() {
    if (IsAnimating()) return;
    Hide();
    Service().Start();
}

void PromotionPopup::HideNeverShow() {
    if (IsAnimating()) return;
    Hide();
    // Comes after Hide, whose AskAtNextLevel would otherwise be the last word to the service.
    Service().NeverAsk();
}

void PromotionPopup::OfferAll() {
    for (const char* name : {"RateApplicationPopup", "CrossPromoPopup"}) {
        const auto popup = Windows::Find<PromotionPopup>(name);
        if (!popup || !popup->Service().IsTimeToAsk()) continue;
        CoroutineManager::Start(popup->Offer());
    }
}

Routine PromotionPopup::Offer() {
    // Waits a second even when no star window is open, then looks again each second.
    do {
        co_await Seconds(1);
    } while (Windows::IsOpen("StarInfo"));
    if (ScreenStateQuery().IsHomeFree()) Show();
}

}  // namespace hearth
