#include "economy/screen/promotions/HalloweenPopup.h"

#include "core/GameRegister.h"
#include "economy/rules/promotions/LimitedOffers.h"
#include "economy/screen/promotions/CountDown.h"
#include "engine/content/ComponentType.h"
#include "engine/system/Preferences.h"
#include "engine/ui/Text.h"

namespace hearth {

HEARTHFOLD_COMPONENT(HalloweenPopup);

void HalloweenPopup::Show() {
    Open();
    StartRoutine(CountDown(timerText, GameRegister::Get<HalloweenEventService>(), {this, &HalloweenPopup::Hide}));
    Preferences::Get().SetInt("HalloweenPopupShowedOnce", 1);
    Preferences::Get().Save();
}

}  // namespace hearth
