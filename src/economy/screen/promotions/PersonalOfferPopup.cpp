/*
 * Shows one of two packs in a window whose measures depend on whether it has a timer. With one,
 * Show sets deadline_ and counts down to Hide. The deadline is a member because CountDown keeps a
 * reference to it after Show has returned.
 */
#include "economy/screen/promotions/PersonalOfferPopup.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "data/model/ServerClock.h"
#include "economy/screen/promotions/CountDown.h"
#include "engine/content/ComponentType.h"
#include "engine/ui/Text.h"
#include "ui/helpers/UiUtils.h"

namespace hearth {

HEARTHFOLD_COMPONENT(PersonalOfferPopup);

namespace {

// 34 minutes.
constexpr int SecondsByDefault = 2040;

struct Heights {
    float buyButton, window, item;
};
// With the timer the window is 40 higher and the button sits 40 lower.
constexpr Heights WithoutTimer{-316, 830, 617}, WithTimer{-356, 870, 660};

std::int64_t Now() {
    return GameRegister::Get<ServerClock>().Now();
}

}  // namespace

std::int64_t PersonalOfferPopup::Deadline::GetRemaining() const {
    // An end already past gives 0, not a negative time.
    return std::max<std::int64_t>(0, end - Now());
}

void PersonalOfferPopup::ShowCoinsOffer(bool withTimer, std::int64_t end) {
    Show("hearthfold.one.time.offer.coins.1", withTimer, end);
}

void PersonalOfferPopup::ShowCreditsOffer(bool withTimer, std::int64_t end) {
    Show("hearthfold.one.time.offer.credits.1", withTimer, end);
}

void PersonalOfferPopup::Show(const std::string& paymentKey, bool withTimer, std::int64_t end) {
    if (!ShowProduct(paymentKey, "50%")) return;
    const Heights& heights = withTimer ? WithTimer : WithoutTimer;
    UiUtils::SetHeight(PopupBackground, heights.window);
    UiUtils::SetHeight(ItemBackground, heights.item);
    BuyButton->SetLocalPosition({2, heights.buyButton, 0});
    Timer->SetActive(withTimer);
    if (!withTimer) return;
    // An end of zero or less means none was given, so the time runs from now.
    deadline_.end = end > 0 ? end : Now() + SecondsByDefault;
    StartRoutine(CountDown(timerText, deadline_, {this, &PersonalOfferPopup::Hide}));
}

}  // namespace hearth
