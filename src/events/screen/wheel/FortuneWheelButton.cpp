/*
 * Ties the home's wheel button to the player's level. Init hooks it to profile updates and settles
 * whether it is seen; the same level test guards the early drawing and the click, so all three
 * agree.
 */
#include "events/screen/wheel/FortuneWheelButton.h"

#include "core/GameRegister.h"
#include "core/Wait.h"
#include "data/model/PlayerProfile.h"
#include "data/sync/Session.h"
#include "engine/content/ComponentType.h"
#include "engine/sound/Sounds.h"
#include "events/rules/WheelPayments.h"
#include "events/screen/wheel/FortuneWheelPopup.h"
#include "ui/helpers/UiUtils.h"
#include "ui/hud/OnlineCheck.h"
#include "ui/popups/Windows.h"

namespace hearth {

HEARTHFOLD_COMPONENT(FortuneWheelButton);

void FortuneWheelButton::Init() {
    GameRegister::Get<Session>().ProfileUpdated.AddOnce(this, &FortuneWheelButton::OnProfileUpdated);
    ShowButton();
}

void FortuneWheelButton::ShowButton() {
    UiUtils::SetParentActive(this, IsLevelReached());
}

void FortuneWheelButton::OnEnabled() {
    constexpr double HomeAndBoardComeFirst = 2;
    // The level is asked after the two seconds, not before, so a profile that arrives meanwhile
    // still counts.
    Wait::ForSeconds(HomeAndBoardComeFirst, {this, [] {
                                                 const auto wheel = Windows::Find<FortuneWheelPopup>();
                                                 if (wheel && IsLevelReached()) wheel->DrawAhead();
                                             }});
}

bool FortuneWheelButton::IsLevelReached() {
    const int level = WheelPayments::RequiredLevel();
    // A negative required level shuts the wheel for everybody. With a required level of 5, a
    // player at 4 is refused and one at 5 is let in.
    return level >= 0 && GameRegister::Get<PlayerProfile>().Level() >= level;
}

void FortuneWheelButton::OnClick() {
    Sounds::Get().Play("Click");
    if (OnlineCheck::IsOnline() && IsLevelReached()) Windows::Find<FortuneWheelPopup>()->Show();
}

void FortuneWheelButton::ShowOfferOnStart(Action showNextPopup) {
    Wait::ForSeconds(3, std::move(showNextPopup));
}

}  // namespace hearth
