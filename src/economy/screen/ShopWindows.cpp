/*
 * Shows the shop's messages and tells which of its screens are open, looking windows up through
 * Windows by type or name when they are needed. A window that isn't found is passed over: the
 * board's tasks aren't rebuilt, and missing stars get a general message. IsBusy puts popups, a
 * task being completed and a dragged item together, and goes through IsBoardOpen before it touches
 * the board.
 */
#include "economy/screen/ShopWindows.h"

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
#include "ui/popups/Windows.h"

namespace hearth {

namespace {

Ref<TopMenu> TopBar() {
    const Ref<MainMenu>& menu = GameRegister::Get<AppMenu>().MainMenu;
    // Null as long as there is no main menu, so callers have to test the result.
    return menu ? menu->topMenu : nullptr;
}

bool Has(const std::vector<GenericAwardStructure>& awards, AssetKind kind) {
    return std::ranges::find(awards, kind, &GenericAwardStructure::assetKind) != awards.end();
}

}  // namespace

void ShopWindows::ShowNotEnough(AssetKind kind) {
    const auto whereStarsAre = Windows::Find<InformationPopup>("StarInfo");
    // Ends the call when the window is there. If not, stars go on to the last branch, as they are
    // no energy.
    if (kind == AssetKind::STARS && whereStarsAre) return whereStarsAre->Show();
    if (kind == AssetKind::ENERGY)
        PurchaseErrorMessages::ShowErrorToast(FormatOrPlain(LocalizedText::Localize("BankNotEnoughResources"),
                                                            LocalizedText::Localize("NotEnoughEnergy")),
                                              false);
    else
        PurchaseErrorMessages::ShowNotEnough(kind);
    NotYet("the windows in which crystals and energy are to be had");
}

void ShopWindows::ShowBought(const std::vector<GenericAwardStructure>& awards) {
    NotYet("the window that shows what was bought");
    // Without a top bar there are no counters to animate, and the awards are passed over here. The
    // function that GetTweensFromCenter gives back is run at once.
    if (const Ref<TopMenu> top = TopBar())
        top->GetTweensFromCenter(Has(awards, AssetKind::CREDITS), Has(awards, AssetKind::STARS),
                                 Has(awards, AssetKind::ENERGY))();
}

void ShopWindows::RefreshShop() {
    NotYet("the bank and the daily quests, to show another catalogue");
    if (const auto board = Windows::Find<MergeMenu>()) board->TasksPanel->RebuildSlow();
}

bool ShopWindows::ShowOffer(const std::string&) {
    NotYet("the bank, to open on an offer");
    return false;
}

bool ShopWindows::IsBankOpen() const {
    return Windows::IsOpen("BankMenu");
}

bool ShopWindows::IsBoardOpen() const {
    return Windows::IsOpen<MergeMenu>();
}

bool ShopWindows::IsBusy() const {
    if (GameRegister::Get<ScreenStateQuery>().IsAnyPopupOpen()) return true;
    // Has to stay ahead of MergeMenu::Get(), which is asked for the board only when it is open.
    if (!IsBoardOpen()) return false;
    const MergeMenu& board = MergeMenu::Get();
    // A uid of 0 or more means that the player is holding an item; a negative one means none.
    return board.TasksPanel->IsTaskCompletion || board.DraggedItemUid() >= 0;
}

bool ShopWindows::ShowLoginReward(const std::vector<GenericAwardStructure>&) {
    NotYet("the window with the gifts that come with the log-in");
    return false;
}

}  // namespace hearth
