/*
 * Answers what is on the screen by asking the window list, the message box and the loading overlay
 * afresh on each call, with nothing stored. The wider questions are put together from the narrower
 * ones: home and board count as free only if IsAnyPopupOpen says no, and that includes a blocking
 * overlay.
 */
#include "ui/hud/ScreenStateQuery.h"

#include "board/rules/BoardScreen.h"
#include "core/GameRegister.h"
#include "data/model/CurrentBoardContext.h"
#include "notices/LoadingOverlay.h"
#include "notices/MessageBoxService.h"
#include "ui/hud/AppMenu.h"
#include "ui/hud/Hud.h"
#include "ui/hud/IEnergyMenu.h"
#include "ui/hud/IFamilyInfoBox.h"
#include "ui/hud/IQuestBox.h"
#include "ui/popups/IPopupWindow.h"
#include "ui/popups/Windows.h"

namespace hearth {

namespace {

bool IsMenuOpen() {
    return Windows::IsOpen(GameRegister::Get<AppMenu>().Hud);
}

bool IsBoardMoving() {
    // The board is asked through its window interface; if it doesn't exist or isn't such a window,
    // it counts as still.
    const auto window = Windows::Find<BoardScreen>().As<IPopupWindow>();
    return window && window->IsAnimating();
}

}  // namespace

bool ScreenStateQuery::IsAnyPopupOpen() const {
    return Windows::IsAnyOpenBut({}) || IsBlockingOverlayShown();
}

bool ScreenStateQuery::IsHomeFree() const {
    return IsMenuOpen() && !Windows::IsOpen<BoardScreen>() && !IsAnyPopupOpen();
}

bool ScreenStateQuery::IsBoardFree(BoardScope scope) const {
    // The window must be open and at rest before the board itself is asked, so Find is
    // dereferenced only after IsOpen has said yes.
    if (!IsMenuOpen() || !Windows::IsOpen<BoardScreen>() || IsBoardMoving()) return false;
    return Windows::Find<BoardScreen>()->IsActive() && IsBoardScope(scope) && !IsAnyPopupOpen();
}

bool ScreenStateQuery::IsScreenFree(BoardScope scope) const {
    if (!IsMenuOpen()) return false;
    // With the board closed, neither its movement nor the scope matters.
    if (Windows::IsOpen<BoardScreen>() && (IsBoardMoving() || !IsBoardScope(scope))) return false;
    return !IsAnyPopupOpen();
}

bool ScreenStateQuery::IsOnlyEnergyPurchaseOpen() const {
    const Ref<Component> energy = Windows::Find<IEnergyMenu>().As<Component>();
    return IsMenuOpen() && Windows::IsOpen(energy) && !IsBlockingOverlayShown() &&
           !Windows::IsAnyOpenBut({energy, Windows::Find<Component>("TasksBox")});
}

bool ScreenStateQuery::IsOnlyQuestBoxOpen() const {
    const Ref<Component> quest = Windows::Find<IQuestBox>().As<Component>();
    return IsMenuOpen() && Windows::IsOpen(quest) && !IsBlockingOverlayShown() && !Windows::IsAnyOpenBut({quest});
}

bool ScreenStateQuery::IsBlockingOverlayShown() const {
    return GameRegister::Get<MessageBoxService>().IsShown() || GameRegister::Get<LoadingOverlay>().IsShown();
}

bool ScreenStateQuery::IsItemFamilyBoxOpen() const {
    return Windows::IsOpen<IFamilyInfoBox>();
}

bool ScreenStateQuery::IsBoardScope(BoardScope scope) const {
    if (scope == BoardScope::Any) return true;
    // Both sides are yes or no: Event on an event board compares false with false and fits, Main
    // there compares false with true and doesn't.
    return GameRegister::Get<CurrentBoardContext>().IsMainBoard() == (scope == BoardScope::Main);
}

}  // namespace hearth
