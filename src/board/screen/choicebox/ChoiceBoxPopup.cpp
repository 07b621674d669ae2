/*
 * Lets the player pick a set number of items from a box and then opens the box with them. Show
 * serves both states: a box without offered items first goes to the server through OpenBox, and
 * OnOpened comes back to Show with the box as the updated board has it. Each tap on a cell runs
 * through OnSelect, which keeps picked_, the count and the take button in step. OnTakeClick passes
 * the picks to the board controller in the callback of Close.
 */
#include "board/screen/choicebox/ChoiceBoxPopup.h"

#include <algorithm>

#include "board/rules/BoardController.h"
#include "board/screen/MergeMenu.h"
#include "board/screen/choicebox/ChoiceRewardCell.h"
#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "data/model/CurrentBoardContext.h"
#include "data/sync/AskServer.h"
#include "data/sync/ProgressSyncService.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/TransformTweens.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Button.h"
#include "engine/ui/GraphicTweens.h"
#include "engine/ui/Text.h"
#include "notices/LoadingOverlay.h"
#include "notices/MessageBoxService.h"
#include "protocol/message/ProgressMessages.h"
#include "protocol/record/ProfileRecords.h"

namespace hearth {

HEARTHFOLD_COMPONENT(ChoiceBoxPopup);

namespace {

LoadingOverlay& Overlay() {
    return GameRegister::Get<LoadingOverlay>();
}

// On the board that the player is on. -1 when it is gone.
int CellOf(int uid) {
    return PlaceOf(uid, GameRegister::Get<CurrentBoardContext>().Grid());
}

void Fail(ServerResultCode code) {
    GameRegister::Get<MessageBoxService>().ShowServerProblem(code);
}

}  // namespace

void ChoiceBoxPopup::Show(const Shared<GridItem>& box) {
    if (!box || IsAnimating()) return;
    // An empty list means that the server hasn't said yet what the box offers. Nothing of the
    // popup has been touched so far, so a failed request leaves it as it was.
    if (box->guaranteedItems.empty()) return OpenBox(box->uid);
    box_ = box;
    picked_.clear();
    for (std::size_t i = 0; i < cells.size(); ++i) {
        // With three items offered and five cells, cells 0 to 2 are filled and the last two are
        // hidden.
        const bool isOffered = i < box->guaranteedItems.size();
        cells[i]->Object().SetActive(isOffered);
        if (isOffered) cells[i]->SetItem(box->guaranteedItems[i].itemId, {this, &ChoiceBoxPopup::OnSelect});
    }
    boxIcon->SetSprite(box->IconSprite());
    // A fade or scale left from an earlier choice would go on over the values set below.
    Tweens::Get().Stop(*rewardsCountText);
    Tweens::Get().Stop(takeBtn->GetTransform());
    // box_ and picked_ must be set by now, since CountLeft reads both.
    ShowCount();
    rewardsCountText->SetAlpha(1);
    takeBtn->GetTransform().SetLocalScale(0);
    takeBtn->SetInteractable(false);
    Open(nullptr, PopupAnimationKind::DownUpBounce);
}

void ChoiceBoxPopup::ShowCount() {
    rewardsCountText->SetText(LocalizedText::Localize("ChoiceBoxRewardsCount", std::to_string(CountLeft())));
}

// --- Opening the box ---

void ChoiceBoxPopup::OpenBox(int uid) {
    Overlay().ShowFaded(2, 1);
    const auto request = MakeShared<ChoiceBoxRequest>();
    request->uid = uid;
    AskServer<ChoiceBoxResponse>(
        request, {this, [this, uid](const ChoiceBoxResponse& response) { OnOpened(uid, response); }}, Fail);
}

void ChoiceBoxPopup::OnOpened(int uid, const ChoiceBoxResponse& response) {
    if (response.ResultCode() != ServerResultCode::OK) return Fail(response.ResultCode());
    // The box may have left the board while the server answered; then there is no cell to switch.
    if (const int ix = CellOf(uid); ix != -1)
        MergeMenu::Get().SlotCells[static_cast<std::size_t>(ix)]->ItemCell()->SwitchToOpened();
    if (response.userProfile) GameRegister::Get<ProgressSyncService>().ApplyProfile(*response.userProfile, true);
    // The box is fetched anew by its uid, since the profile just applied may have changed the
    // board. If it still offers nothing, Show isn't called, as that would send the same request
    // again.
    const Shared<GridItem> box = GameRegister::Get<BoardController>().GetItem(CellOf(uid), true);
    if (box && !box->guaranteedItems.empty()) Show(box);
}

// --- Choosing ---

void ChoiceBoxPopup::OnSelect(ChoiceRewardCell& cell) {
    if (cell.ItemId() == -1) return;
    const bool wasComplete = IsComplete();
    // The erase both puts a picked item back and tells whether it was picked. When two are allowed
    // and two are picked, a tap on a third does nothing, while a tap on a picked one still takes
    // it out.
    const bool isPutBack = std::erase(picked_, cell.ItemId()) > 0;
    if (!isPutBack && wasComplete) return;
    if (!isPutBack) picked_.push_back(cell.ItemId());
    cell.ToggleSelection(!isPutBack);
    ShowCount();
    // Only a step across the limit moves the button. With two allowed, the first pick leaves it
    // alone, the second offers it, and putting one back withdraws it.
    if (IsComplete() != wasComplete) OfferToTake(!wasComplete);
}

void ChoiceBoxPopup::OfferToTake(bool isOffered) {
    takeBtn->SetInteractable(isOffered);
    Tweens::Get().Stop(*rewardsCountText);
    Tweens::Get().Stop(takeBtn->GetTransform());
    FadeTo(*rewardsCountText, isOffered ? 0 : 1, 0.3).Start();
    ScaleTo(takeBtn->GetTransform(), isOffered ? 1 : 0, isOffered ? 0.3 : 0.1)
        .With(isOffered ? EaseKind::OutBack : EaseKind::InBack)
        .Start();
    // Picked cells stay enabled, so that a tap can still put them back while the button is
    // offered.
    for (const Ref<ChoiceRewardCell>& cell : cells)
        if (std::ranges::find(picked_, cell->ItemId()) == picked_.end()) cell->SetEnabled(!isOffered);
}

void ChoiceBoxPopup::OnTakeClick() {
    // While it still opens it can't close.
    if (!box_ || !IsComplete() || IsAnimating()) return;
    takeBtn->SetInteractable(false);
    Sounds::Get().Play("Click");
    Overlay().ShowFaded(10, 1);
    // The uid and the picks are copied, because another Show would replace box_ and clear picked_.
    // The cell is looked up only when the callback runs, as the box may have moved by then.
    const auto take = [uid = box_->uid, picked = picked_] {
        Overlay().Hide();
        GameRegister::Get<BoardController>().OpenChoiceBox(CellOf(uid), picked);
    };
    Close({this, take}, PopupAnimationKind::DownUpBounce);
}

}  // namespace hearth
