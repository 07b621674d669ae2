/*
 * Shows the shop's messages and tells which of its screens are open, reaching windows through the
 * main menu that AppMenu holds. The menu and its windows may be null, so both are tested before
 * use, and a missing window counts as closed. IsBusy joins popups, a task being completed and a
 * dragged item into one answer.
 */
#include "economy/rules/ShopScreens.h"

#include <algorithm>

#include "board/screen/MergeMenu.h"
#include "board/screen/tasks/TasksPanel.h"
#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "notices/PurchaseErrorMessages.h"
#include "ui/hub/AppMenu.h"
#include "ui/hub/MainMenu.h"
#include "ui/hub/ScreenStateQuery.h"
#include "ui/hud/TopMenu.h"
#include "ui/popups/InformationPopup.h"

namespace hearth {

namespace {

const Ref<MainMenu>& Menu() {
    return GameRegister::Get<AppMenu>().MainMenu;
}

bool Has(const std::vector<GenericAwardStructure>& awards, AssetKind kind) {
    return std::ranges::find(awards, kind, &GenericAwardStructure::assetKind) != awards.end();
}

}  // namespace

void ShopScreens::ShowNotEnough(AssetKind kind) {
    // Stars have a window of their own, and showing it ends the call. Without that window they get
    // the general message below, like the kinds other than energy.
    if (kind == AssetKind::STARS && Menu() && Menu()->starInfo) return Menu()->starInfo->Show();
    if (kind == AssetKind::ENERGY)
        PurchaseErrorMessages::ShowErrorToast(FormatOrPlain(LocalizedText::Localize("BankNotEnoughResources"),
                                                            LocalizedText::Localize("NotEnoughEnergy")),
                                              false);
    else
        PurchaseErrorMessages::ShowNotEnough(kind);
    NotYet("the windows in which crystals and energy are to be had");
}

void ShopScreens::ShowBought(const std::vector<GenericAwardStructure>& awards) {
    NotYet("the window that shows what was bought");
    if (!Menu() || !Menu()->topMenu) return;
    // GetTweensFromCenter gives back a function, which the last pair of parentheses runs at once.
    // Awards of credits and energy, for example, pass true, false, true.
    Menu()->topMenu->GetTweensFromCenter(Has(awards, AssetKind::CREDITS), Has(awards, AssetKind::STARS),
                                         Has(awards, AssetKind::ENERGY))();
}

void ShopScreens::RefreshShop() {
    NotYet("the bank and the daily quests, to show another catalogue");
    if (Menu() && Menu()->mergeMenu) Menu()->mergeMenu->TasksPanel->RebuildSlow();
}

bool ShopScreens::ShowOffer(const std::string&) {
    NotYet("the bank, to open on an offer");
    return false;
}

bool ShopScreens::IsBankOpen() const {
    return Menu() && Menu()->bankMenu && Menu()->bankMenu->IsActiveAndEnabled();
}

bool ShopScreens::IsBoardOpen() const {
    return Menu() && Menu()->mergeMenu && Menu()->mergeMenu->IsActiveAndEnabled();
}

bool ShopScreens::IsBusy() const {
    if (GameRegister::Get<ScreenStateQuery>().IsAnyPopupOpen()) return true;
    // Besides answering for a closed board, this makes sure that the menu and the board exist
    // before they are dereferenced below.
    if (!IsBoardOpen()) return false;
    const MergeMenu& board = *Menu()->mergeMenu;
    return board.TasksPanel->IsTaskCompletion || board.DraggedItemUid() >= 0;
}

bool ShopScreens::ShowLoginReward(const std::vector<GenericAwardStructure>&) {
    NotYet("the window with the gifts that come with the log-in");
    return false;
}

}  // namespace hearth
