/*
 * Answers whether the player sees the home or the board with nothing on top, asking the windows
 * anew at each call and keeping nothing. The questions about a free place start from OpenMenu and
 * end in IsAnyPopupOpen, which walks the list from CoveringScreens and adds the message box and
 * the loading overlay. The merge menu isn't in that list, so each question decides for itself
 * whether it must be closed, open or at rest.
 */
#include "ui/hub/ScreenStateQuery.h"

#include <algorithm>
#include <array>

#include "board/screen/MergeMenu.h"
#include "core/GameRegister.h"
#include "data/model/CurrentBoardContext.h"
#include "engine/ui/Button.h"
#include "notices/LoadingOverlay.h"
#include "notices/MessageBoxService.h"
#include "quests/screen/level/LevelUpBox.h"
#include "ui/hub/AppMenu.h"
#include "ui/hub/IFamilyInfoBox.h"
#include "ui/hub/IQuestBox.h"
#include "ui/hub/MainMenu.h"
#include "ui/popups/AdvertisingRewardsPopup.h"
#include "ui/popups/CaptchaPopup.h"
#include "ui/popups/ConfirmationPopup.h"
#include "ui/popups/InformationPopup.h"
#include "ui/settings/SettingsMenu.h"

namespace hearth {

namespace {

// An unset reference counts as closed, so callers can pass any window of the menu unchecked.
bool IsOpen(const Ref<Component>& screen) {
    return screen && screen->IsActiveAndEnabled();
}

// What covers the screen when it is open.
auto CoveringScreens(const MainMenu& menu) {
    // A window that is missing here doesn't block any of the questions below. The merge menu must
    // stay out, or IsBoardFree could never be true.
    return std::to_array<Ref<Component>>({
        menu.rateAppMiniPopup,
        menu.rateApplicationPopup,
        menu.piggyBankPopup,
        menu.settingsMenu,
        menu.questBox.As<Component>(),
        menu.tasksBox,
        menu.lockQuest,
        menu.dailyQuestPopup,
        menu.levelUpBox,
        menu.inventoryMenu,
        menu.bankMenu,
        menu.dialogBox,
        menu.itemFamilyBox.As<Component>(),
        menu.energyPurchaseMenu,
        menu.rewardingPopup,
        menu.personalOfferPopup,
        menu.battlePassPopup,
        menu.captchaPopup,
        menu.confirmationPopup,
        menu.advertisingRewardsPopup,
        menu.fortuneWheelPopup,
        menu.compensationPopup,
        menu.recipeInfoBox,
        menu.familyCollectionPopup,
        menu.giftMarathonPopup,
        menu.boardLessEventPopup,
    });
}

}  // namespace

const MainMenu* ScreenStateQuery::OpenMenu() {
    const Ref<MainMenu>& menu = GameRegister::Get<AppMenu>().MainMenu;
    return IsOpen(menu) ? menu.Get() : nullptr;
}

// An exception of nullptr leaves nothing out, because a screen that is open is never null.
bool ScreenStateQuery::IsAnyOpenBut(const MainMenu& menu, const Ref<Component>& one, const Ref<Component>& other) {
    return std::ranges::any_of(CoveringScreens(menu), [&](const Ref<Component>& screen) {
        return IsOpen(screen) && screen != one && screen != other;
    });
}

bool ScreenStateQuery::IsAnyPopupOpen() const {
    const Ref<MainMenu>& menu = GameRegister::Get<AppMenu>().MainMenu;
    // Without a menu the overlays alone decide. The menu's own activity isn't asked here, unlike
    // in OpenMenu.
    return (menu && IsAnyOpenBut(*menu, nullptr)) || IsBlockingOverlayShown();
}

bool ScreenStateQuery::IsHomeFree() const {
    const MainMenu* menu = OpenMenu();
    return menu && !IsOpen(menu->mergeMenu) && !IsAnyPopupOpen();
}

bool ScreenStateQuery::IsBoardFree(BoardScope scope) const {
    const MainMenu* menu = OpenMenu();
    // The open check comes before IsAnimating because it also rules out a merge menu that isn't
    // set.
    if (!menu || !IsOpen(menu->mergeMenu) || menu->mergeMenu->IsAnimating()) return false;
    return menu->mergeMenu->IsActive() && IsBoardScope(scope) && !IsAnyPopupOpen();
}

bool ScreenStateQuery::IsScreenFree(BoardScope scope) const {
    const MainMenu* menu = OpenMenu();
    if (!menu) return false;
    // The scope counts only while the board is open. With BoardScope::Main and the board closed
    // this can be true, where IsBoardFree is false.
    if (IsOpen(menu->mergeMenu) && (menu->mergeMenu->IsAnimating() || !IsBoardScope(scope))) return false;
    return !IsAnyPopupOpen();
}

bool ScreenStateQuery::IsOnlyEnergyPurchaseOpen() const {
    const MainMenu* menu = OpenMenu();
    // The tasks box may be open as well without changing the answer.
    return menu && IsOpen(menu->energyPurchaseMenu) && !IsBlockingOverlayShown() &&
           !IsAnyOpenBut(*menu, menu->energyPurchaseMenu, menu->tasksBox);
}

bool ScreenStateQuery::IsOnlyQuestBoxOpen() const {
    const MainMenu* menu = OpenMenu();
    if (!menu) return false;
    // The list makes the same conversion, so this reference matches its entry and the box doesn't
    // count as its own obstacle.
    const Ref<Component> quest = menu->questBox.As<Component>();
    return IsOpen(quest) && !IsBlockingOverlayShown() && !IsAnyOpenBut(*menu, quest);
}

bool ScreenStateQuery::IsBlockingOverlayShown() const {
    return GameRegister::Get<MessageBoxService>().IsShown() || GameRegister::Get<LoadingOverlay>().IsShown();
}

bool ScreenStateQuery::IsItemFamilyBoxOpen() const {
    const Ref<MainMenu>& menu = GameRegister::Get<AppMenu>().MainMenu;
    return menu && IsOpen(menu->itemFamilyBox.As<Component>());
}

bool ScreenStateQuery::IsBoardScope(BoardScope scope) const {
    if (scope == BoardScope::Any) return true;
    // Compares two truths: Main needs the main board, and a scope that is neither Any nor Main
    // needs another board.
    return GameRegister::Get<CurrentBoardContext>().IsMainBoard() == (scope == BoardScope::Main);
}

}  // namespace hearth
