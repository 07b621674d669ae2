/*
 * Shows an explanation over the main menu and hides the menu's buttons for that time. Show may
 * first have to close the merge menu, and then OpenNow runs as the callback of that closing. Click
 * closes the window and goes on to the play button's action unless the merge menu is open by then.
 */
#include "ui/popups/InformationPopup.h"

#include "board/screen/MergeMenu.h"
#include "core/GameRegister.h"
#include "core/Wait.h"
#include "engine/base/Log.h"
#include "engine/content/ComponentType.h"
#include "engine/sound/Sounds.h"
#include "ui/hub/AppMenu.h"
#include "ui/hub/MainMenu.h"

namespace hearth {

HEARTHFOLD_COMPONENT(InformationPopup);

namespace {

bool IsOpen(const Ref<Component>& window) {
    return window && window->IsActiveAndEnabled();
}
bool IsMoving(const Ref<Component>& window) {
    // The reference is to a Component, so the window interface has to be asked for; what doesn't
    // have it counts as not moving.
    const Ref<IPopupWindow> popup = window.As<IPopupWindow>();
    return IsOpen(window) && popup && popup->IsAnimating();
}

}  // namespace

void InformationPopup::Show() {
    MainMenu& menu = *GameRegister::Get<AppMenu>().MainMenu;
    if (IsAnimating() || IsMoving(menu.mergeMenu) || IsMoving(menu.bankMenu)) return;
    // OpenNow switches the object on without a show animation, so nothing else would undo the 0.45
    // scale that a ScaleBounce closing leaves behind.
    if (popupTransform_) popupTransform_->SetLocalScale(1);
    if (showingOnMeta_ && IsOpen(menu.bankMenu)) NotYet("closing the shop before an explanation");
    if (showingOnMeta_ && IsOpen(menu.mergeMenu))
        menu.mergeMenu->Hide(
            {.onHidden = {this, &InformationPopup::OpenNow}, .offersRating = true, .offersCrossPromotion = true});
    else
        OpenNow();
}

void InformationPopup::OpenNow() {
    Sounds::Get().Play("WindowOpen");
    GameRegister::Get<AppMenu>().MainMenu->MainMenuButtonsController.SetVisible(false);
    Object().SetActive(true);
}

void InformationPopup::Hide() {
    if (IsAnimating()) return;
    Close();
    // The buttons come back as soon as the closing begins, not when it has ended.
    GameRegister::Get<AppMenu>().MainMenu->MainMenuButtonsController.SetVisible(true);
}

void InformationPopup::Click() {
    // Hide would ignore a moving window by itself, but the timer below would still start.
    if (IsAnimating()) return;
    Hide();
    Wait::ForSeconds(0.2, {this, [] {
                               // The menu is looked at when the time is up, since the merge menu
                               // may have been opened meanwhile.
                               MainMenu& menu = *GameRegister::Get<AppMenu>().MainMenu;
                               if (!IsOpen(menu.mergeMenu)) menu.OnPlayButtonClick();
                           }});
}

}  // namespace hearth
