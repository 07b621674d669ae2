/*
 * Judges the lessons on inbox, chest and bag by counts in the player's profile and by whether an
 * unlock is running. The inbox and the retrieving command need an earlier count to notice that
 * something was taken, and they record it in CheckCompleted itself, so that check must run before
 * the player acts. The chest command also acts: its Begin selects the closed generator, on which
 * the button it points at depends.
 */
#include "story/tutorial/screen/commands/StorageCommands.h"

#include <algorithm>

#include "board/rules/RechargeService.h"
#include "board/screen/MergeMenu.h"
#include "board/screen/infopanel/InfoPanel.h"
#include "core/GameRegister.h"
#include "data/model/PlayerProfile.h"
#include "engine/base/Clock.h"
#include "story/tutorial/screen/TutorialBoardHelper.h"
#include "ui/widgets/CommonButton.h"

namespace hearth {

namespace {

int InventoryCount() {
    const GridCells& slots = GameRegister::Get<PlayerProfile>().inventory;
    // An empty slot is a null entry: six slots with four nulls hold two items.
    return static_cast<int>(slots.size() - std::ranges::count(slots, nullptr));
}

bool IsBoardAtRest(const BaseTutorial& owner) {
    return TutorialCommand::IsBoardFree() && !owner.GridObserver->IsActive() && !MergeMenu::Get().IsAnimating();
}

}  // namespace

bool RewardSlotCommand::CheckReady() {
    return IsBoardFree() && !MergeMenu::Get().RewardSlot->IsEmpty() && TutorialBoardHelper::HasFreeSlot() &&
           !Owner.CanvasObserver.Changed;
}

bool RewardSlotCommand::CheckCompleted() {
    const int count = static_cast<int>(GameRegister::Get<PlayerProfile>().inbox.size());
    // Compares with the previous check and not with the first one. Starting from 0, a count of 3
    // is only stored; 2 after that is a drop and ends the command. Items that arrive in between
    // just raise the mark.
    if (count >= std::exchange(lastCount_, count)) return false;
    Owner.ItemBlocker.ClearRules();
    return true;
}

TutorialCommand::Targets RewardSlotCommand::GetTargets() const {
    return {&MergeMenu::Get().RewardSlot->Object()};
}

bool ClickOpenRewardCommand::CheckReady() {
    return IsBoardFree() && TutorialBoardHelper::FindClosedGenerator();
}

bool ClickOpenRewardCommand::CanStart() {
    return CheckReady() && !GameRegister::Get<RechargeService>().IsUnlockRunning();
}

bool ClickOpenRewardCommand::CheckCompleted() {
    return IsBoardFree() && GameRegister::Get<RechargeService>().IsUnlockRunning();
}

void ClickOpenRewardCommand::Begin() {
    // Resume calls Begin again, and a finished command must not change the player's selection.
    if (LastCompleted) return;
    if (const Ref<SlotCell> slot = TutorialBoardHelper::FindClosedGenerator()) {
        MergeMenu::Get().UpdateSelectedSlot(slot);
        MergeMenu::Get().SetSelectionVisible(true);
    }
    pointsFrom_ = Clock::Get().Time() + 0.5;
}

TutorialCommand::Targets ClickOpenRewardCommand::GetTargets() const {
    const Ref<CommonButton> button = MergeMenu::Get().InfoPanel->UnlockBtn;
    // The button is held back for half a second after Begin, and for as long as it is inactive.
    return Clock::Get().Time() < pointsFrom_ || !button->Object().IsActive() ? Targets() : Targets{&button->Object()};
}

bool InventoryStoreCommand::CheckReady() {
    return IsBoardAtRest(Owner) && InventoryCount() == 0;
}

bool InventoryStoreCommand::CheckCompleted() {
    return InventoryCount() > 0;
}

bool InventoryRetrieveCommand::CheckReady() {
    return IsBoardAtRest(Owner) && InventoryCount() > 0;
}

bool InventoryRetrieveCommand::CheckCompleted() {
    const int count = InventoryCount();
    // The mark is set at the first check and stays. From 3, storing one more and taking it out
    // again isn't enough: the count must fall to 2.
    if (firstCount_ == -1) firstCount_ = count;
    // A full board ends it as well, since nothing could be taken out and the lesson would wait
    // forever.
    return count == 0 || count < firstCount_ || !TutorialBoardHelper::HasFreeSlot();
}

}  // namespace hearth
