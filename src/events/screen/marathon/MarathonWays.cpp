/*
 * Ties the marathon service to the button at home and to the popup. Init hooks up the click and
 * the service's events; from then on Tick brings the button, its picture and the time left up to
 * date about once a second. The popup is drawn ahead before it is likely to be wanted, and is
 * hidden when time runs out with presents still left. ShowMarathonPopupOrNext takes its turn in
 * the popup queue.
 */
#include "events/screen/marathon/MarathonWays.h"

#include "board/screen/MergeMenu.h"
#include "core/GameRegister.h"
#include "core/Wait.h"
#include "core/time/DurationFormatter.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"
#include "economy/rules/PopupQueue.h"
#include "engine/base/Clock.h"
#include "engine/ui/Image.h"
#include "events/rules/GiftMarathonService.h"
#include "events/screen/marathon/GiftMarathonPopup.h"
#include "protocol/record/ProfileRecords.h"
#include "ui/helpers/UiUtils.h"
#include "ui/hud/Hud.h"
#include "ui/popups/Windows.h"
#include "ui/widgets/ImproveButton.h"

namespace hearth {

namespace {

GiftMarathonService& Marathon() {
    return GameRegister::Get<GiftMarathonService>();
}
Ref<GiftMarathonPopup> Popup() {
    return Windows::Find<GiftMarathonPopup>();
}

}  // namespace

void MarathonWays::Init() {
    Hud::Get().giftMarathonMetaButton->SetClickAction([] { Popup()->Show(); });
    Marathon().Beginning.Add([] { Popup()->DrawAhead(); });
    Marathon().Begun.Add(this, &MarathonWays::OnBegun);
}

// Over the board the button isn't seen, but the window may be open.
void MarathonWays::Tick(float) {
    // Returning here leaves nextRefresh_ as it is, so the first tick after the board has closed
    // refreshes at once if the second is over.
    if (Clock::Get().RealTime() < nextRefresh_ || (Windows::IsOpen<MergeMenu>() && !Windows::IsOpen(Popup()))) return;
    nextRefresh_ = Clock::Get().RealTime() + 1;
    UpdateMetaButton();
}

void MarathonWays::UpdateMetaButton() {
    ImproveButton& button = *Hud::Get().giftMarathonMetaButton;
    const bool isActive = Marathon().IsMarathonActive(), hasSixSteps = Marathon().HasSixSteps();
    // Has to come before SetVisible: the button still tells its old state here, so the drawing is
    // done when it is about to appear and not with every refresh.
    if (isActive && !button.Object().IsActive()) Popup()->DrawAhead();
    button.SetVisible(isActive);
    // The button has one child for each layout, and the picture below goes to the one that is
    // switched on here.
    button.Object().Child(0).SetActive(!hasSixSteps);
    button.Object().Child(1).SetActive(hasSixSteps);
    UiUtils::SetHeight(*button.Object().Parent(), hasSixSteps ? 200 : 240);

    const Shared<GiftMarathonStructure>& marathon = GameRegister::Get<PlayerProfile>().giftMarathon;
    if (!marathon) return;
    button.Object()
        .Child(hasSixSteps ? 1 : 0)
        .Get<Image>()
        ->SetSprite(Sprites::Get().Find("marathon_" + std::to_string(marathon->id) + "Mini"));
    const std::int64_t left = marathon->expiryTime - GameRegister::Get<ServerClock>().Now();
    if (isActive) {
        button.SetText(DurationFormatter::FormatShort(left));
        Popup()->SetTimerText(DurationFormatter::FormatShort(left));
    } else if (left <= 0 && !marathon->visibleSteps.empty()) {
        Popup()->Hide();  // whoever has taken everything may still look at the end
    }
}

void MarathonWays::OnBegun() {
    UpdateMetaButton();
    // A server nearby answers before the board has slid away.
    Wait::While([board = Windows::Find<MergeMenu>()] { return Windows::IsMoving(board); }, [] { Popup()->Show(); });
}

void MarathonWays::ShowMarathonPopupOrNext() {
    if (!Marathon().IsMarathonActive()) return GameRegister::Get<PopupQueue>().ScheduleNext();
    Popup()->Show();
    Popup()->IsTriggerNext = true;
    // If Show left the window closed, there is no closing to wait for, and the queue would stop
    // here unless it is moved on.
    if (!Windows::IsOpen(Popup())) GameRegister::Get<PopupQueue>().ScheduleNext();
}

}  // namespace hearth
