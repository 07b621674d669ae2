/*
 * Opens an explanation over the home and leads on from it. Show first closes the shop or the board
 * if the popup belongs to the home, and OpenNow follows as their closing action. OpenNow hides the
 * main menu's buttons and Hide brings them back, so the two must stay paired.
 */
#include "hub/InformationPopup.h"

#include "board/screen/MergeMenu.h"
#include "board/screen/level/LevelUpBox.h"
#include "core/Wait.h"
#include "economy/screen/bank/BankMenu.h"
#include "engine/content/ComponentType.h"
#include "engine/sound/Sounds.h"
#include "hub/MainMenu.h"
#include "ui/popups/Windows.h"

namespace hearth {

HEARTHFOLD_COMPONENT(InformationPopup);

void InformationPopup::Show() {
    const Ref<MergeMenu> board = Windows::Find<MergeMenu>();
    const Ref<BankMenu> bank = Windows::Find<BankMenu>();
    if (IsAnimating() || Windows::IsMoving(board) || Windows::IsMoving(bank)) return;
    if (popupTransform_) popupTransform_->SetLocalScale(1);
    if (showingOnMeta_ && Windows::IsOpen(bank))
        bank->Hide({this, &InformationPopup::OpenNow}, true);
    else if (showingOnMeta_ && Windows::IsOpen(board))
        board->Hide({.onHidden = {this, &InformationPopup::OpenNow}, .offersPromotions = true});
    else
        OpenNow();
}

void InformationPopup::OpenNow() {
    Sounds::Get().Play("WindowOpen");
    MainMenu::Get().MainMenuButtonsController.SetVisible(false);
    Object().SetActive(true);
}

void InformationPopup::Hide() {
    if (IsAnimating()) return;
    Close();
    MainMenu::Get().MainMenuButtonsController.SetVisible(true);
}

void InformationPopup::Click() {
    LeaveFor([] {
        // With the board already open, closing the popup is enough.
        if (!Windows::IsOpen<MergeMenu>()) MainMenu::Get().OnPlayButtonClick();
    });
}

void InformationPopup::GoToLevel() {
    LeaveFor([] { Windows::Find<LevelUpBox>()->Show(); });
}

void InformationPopup::LeaveFor(Action next) {
    // Hide makes the same check but returns silently; without this one, the next step would run
    // while the popup stayed open.
    if (IsAnimating()) return;
    Hide();
    Wait::ForSeconds(0.2, {this, std::move(next)});
}

}  // namespace hearth
