/*
 * Opens the season's window while the season runs, and counts down to hiding it. The button's text
 * and the window take the time from the same service.
 */
#include "economy/screen/promotions/HalloweenPopup.h"

#include "core/GameRegister.h"
#include "core/time/DurationFormatter.h"
#include "economy/rules/promotions/LimitedOffers.h"
#include "economy/screen/promotions/CountDown.h"
#include "engine/content/ComponentType.h"
#include "engine/system/Preferences.h"
#include "engine/ui/Text.h"

namespace hearth {

HEARTHFOLD_COMPONENT(HalloweenPopup);

namespace {

const LimitedOffer& Season() {
    return GameRegister::Get<HalloweenEventService>();
}

}  // namespace

bool HalloweenPopup::IsOffered() const {
    return Season().IsRunning();
}

std::string HalloweenPopup::ButtonText() const {
    return DurationFormatter::FormatCountdown(Season().GetRemaining());
}

void HalloweenPopup::Show() {
    if (!IsOffered()) return;
    Open();
    StartRoutine(CountDown(timerText, Season(), {this, &HalloweenPopup::Hide}));
    // Reached only past the check above, so a call out of season leaves no mark.
    Preferences::Get().SetInt("HalloweenPopupShowedOnce", 1);
    Preferences::Get().Save();
}

}  // namespace hearth
