/*
 * Carries out what the economy asks of the screen, by finding the window or counter concerned and
 * passing the request on. Around a purchase, AwaitAwards holds back the counters that the awards
 * will change, and ShowAtOnce lets them go again; both need the same list, or a counter stays
 * held. The queries only read the state of windows, quests and board, so that callers can choose
 * their moment.
 */
#include "hub/ShopWindows.h"

#include "board/screen/MergeMenu.h"
#include "board/screen/rewards/PurchaseRewardsPopup.h"
#include "board/screen/tasks/TasksPanel.h"
#include "core/GameRegister.h"
#include "core/Wait.h"
#include "economy/screen/bank/BankMenu.h"
#include "economy/screen/energy/EnergyPurchaseMenu.h"
#include "economy/screen/promotions/PromotionPopup.h"
#include "events/screen/presents/CompensationPopup.h"
#include "hub/InformationPopup.h"
#include "notices/PurchaseErrorMessages.h"
#include "quests/rules/QuestManager.h"
#include "ui/hud/AppMenu.h"
#include "ui/hud/Hud.h"
#include "ui/hud/ScreenStateQuery.h"
#include "ui/hud/TopMenu.h"
#include "ui/popups/Windows.h"

namespace hearth {

namespace {

using Change = void (TopMenu::*)();

// Calls the given method once for each matching award, not once for each kind: two awards of
// credits suspend that counter twice, and the same list resumes it twice. Awards of other kinds
// have no counter here and are passed over.
void ForTheirCounters(const std::vector<GenericAwardStructure>& awards, Change stars, Change credits, Change energy) {
    const Ref<Hud>& hud = GameRegister::Get<AppMenu>().Hud;
    // Without a top bar there is nothing to hold or release.
    if (!hud || !hud->topMenu) return;
    for (const GenericAwardStructure& award : awards) {
        if (award.assetKind == AssetKind::STARS) ((*hud->topMenu).*stars)();
        if (award.assetKind == AssetKind::CREDITS) ((*hud->topMenu).*credits)();
        if (award.assetKind == AssetKind::ENERGY) ((*hud->topMenu).*energy)();
    }
}

}  // namespace

void ShopWindows::ShowNotEnough(AssetKind kind) {
    if (kind == AssetKind::STARS) {
        // It closes the shop itself: otherwise the board would come back first, and be in its way. Where an offer was
        // tapped, that is on its way already.
        const auto whereStarsAre = Windows::Find<InformationPopup>("StarInfo");
        // Both are watched, because closing the shop can set the board moving in turn. The windows
        // are looked up once and their movement is asked for anew at each check.
        const auto isScreenChanging = [shop = Windows::Find<BankMenu>(), board = Windows::Find<MergeMenu>()] {
            return Windows::IsMoving(shop) || Windows::IsMoving(board);
        };
        return Wait::While(isScreenChanging, {&*whereStarsAre, &InformationPopup::Show});
    }
    const auto energy = Windows::Find<EnergyPurchaseMenu>();
    if (kind == AssetKind::ENERGY) return energy->Show(true);
    // Of the remaining kinds only credits can be bought in the bank; for others the call ends
    // without a window.
    if (kind != AssetKind::CREDITS) return;
    PurchaseErrorMessages::ShowNotEnough(kind);
    // The bank is handed to Leave as what comes next, instead of being opened beside the energy
    // window.
    if (Windows::IsOpen(energy))  // it would lie above the bank
        energy->Leave({&Hud::Get(), &Hud::OpenBank});
    else
        Hud::Get().OpenBank();
}

void ShopWindows::AwaitAwards(const std::vector<GenericAwardStructure>& awards) {
    // What was paid for them doesn't wait.
    if (const Ref<Hud>& hud = GameRegister::Get<AppMenu>().Hud; hud && hud->topMenu)
        hud->topMenu->UpdateAllParameters(true, true, true);
    // Comes after the update: held first, a counter could miss the price. When credits pay for
    // energy, the credits drop at once and only the energy waits.
    ForTheirCounters(awards, &TopMenu::SuspendUpdateStars, &TopMenu::SuspendUpdateCredits,
                     &TopMenu::SuspendUpdateEnergy);
}

void ShopWindows::ShowAtOnce(const std::vector<GenericAwardStructure>& awards) {
    ForTheirCounters(awards, &TopMenu::ResumeUpdateStars, &TopMenu::ResumeUpdateCredits, &TopMenu::ResumeUpdateEnergy);
}

void ShopWindows::ShowBought(const std::vector<GenericAwardStructure>& awards) {
    Windows::Find<PurchaseRewardsPopup>()->Show(awards);
}

void ShopWindows::RefreshShop() {
    Windows::Find<BankMenu>()->Refresh();
    Windows::Find<EnergyPurchaseMenu>()->Refresh();
    // Only the board may be absent here; the bank and the energy window are taken to exist.
    if (const auto board = Windows::Find<MergeMenu>()) board->TasksPanel->RebuildSlow();
}

// The result is true whatever the bank does with the key, so it doesn't tell whether such an offer
// was found.
bool ShopWindows::ShowOffer(const std::string& key) {
    Windows::Find<BankMenu>()->ShowOffer(key);
    return true;
}

bool ShopWindows::IsBankOpen() const {
    return Windows::IsOpen<BankMenu>();
}

bool ShopWindows::WasBankSeen() const {
    return Windows::Find<BankMenu>()->HasBeenShowed();
}

bool ShopWindows::IsBoardOpen() const {
    return Windows::IsOpen<MergeMenu>();
}

// Windows, popups and quests count everywhere. The tasks and the dragged item are looked at only
// when the board is open, since they mean nothing without it.
bool ShopWindows::IsBusy() const {
    const QuestManager& quests = GameRegister::Get<QuestManager>();
    if (Windows::IsAnyOpen() || GameRegister::Get<ScreenStateQuery>().IsAnyPopupOpen() || quests.IsCompletingQuest ||
        quests.questAnimationRunning.Any())
        return true;
    if (!IsBoardOpen()) return false;
    const MergeMenu& board = MergeMenu::Get();
    // A negative uid means that nothing is being dragged; 0 is an item like any other.
    return board.TasksPanel->IsTaskCompletion || board.DraggedItemUid() >= 0;
}

void ShopWindows::OfferPromotions() {
    PromotionPopup::OfferAll();
}

void ShopWindows::ExpectLoginReward(const std::vector<GenericAwardStructure>& awards) {
    TopMenu::Get().Expect(awards);
}

bool ShopWindows::ShowLoginReward(const LoginRewardStructure& gift) {
    // A letter needs the whole gift, while the ordinary popup gets only the list of rewards.
    if (CompensationPopup::IsLetter(gift))
        Windows::Find<CompensationPopup>()->Show(gift);
    else
        Windows::Find<PurchaseRewardsPopup>()->Show(gift.reward);
    return true;
}

}  // namespace hearth
