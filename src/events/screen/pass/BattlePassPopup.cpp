/*
 * Shows the pass of the current event in the place of the board, and plays the levels that were
 * gained meanwhile. Show builds the track at the level the player saw last, slides the window in
 * and then starts OpenRoutine, which plays the new levels, brings in the back button and scrolls
 * to a reward. levelUp_ is settled once in Show and read by the routines, so a later answer of the
 * server does not change what is playing.
 */
#include "events/screen/pass/BattlePassPopup.h"

#include <algorithm>

#include "board/screen/MergeMenu.h"
#include "core/GameSettings.h"
#include "core/LocalizedText.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/Text.h"
#include "events/screen/pass/BattlePassActivation.h"
#include "events/screen/pass/BattlePassTrack.h"
#include "events/screen/pass/LevelBar.h"
#include "events/screen/pass/LevelUpBattlePass.h"
#include "ui/helpers/EventPictures.h"

namespace hearth {

IMPLEMENT_RECORD(BattlePassSkin)
HEARTHFOLD_COMPONENT(BattlePassPopup);

namespace {

constexpr float BackButtonOutside = -340;

}  // namespace

// --- Opening and closing ---

void BattlePassPopup::Show() {
    if (IsActiveAndEnabled() || IsAnimating()) return;
    const Shared<GameBoardParams> board = Board();
    levelUp_ = board ? BattlePass::GetLevelUp(*board) : BattlePass::LevelUp();
    Build(levelUp_);
    // A move left over from an earlier opening would go on pulling the button away from the place
    // it gets next.
    Tweens::Get().Stop(*backBtnRect);
    backBtnRect->SetAnchoredPosition({BackButtonOutside, backBtnRect->AnchoredPosition().y});
    const auto begin = [this] { StartRoutine(OpenRoutine(), {this, [this] { isReady_ = true; }}); };
    Open({this, begin}, PopupAnimationKind::RightToLeftShift);
    if (levelUp_.IsPending()) track->ScrollToLevel(levelUp_.seen, 0);

    topBarPlace->SetActive(false);
    MergeMenu::Get().Hide({.onHidden = {this, [this] { topBarPlace->SetActive(true); }},
                           .staysOnBoard = true,
                           .kind = PopupAnimationKind::LeftToRightShift});
}

Routine BattlePassPopup::OpenRoutine() {
    if (levelUp_.IsPending()) co_await PlayLevelUp();
    AnchoredMoveXTo(*backBtnRect, 0, 0.6).With(EaseKind::OutBack).Start();
    if (levelUp_.IsPending()) co_await Seconds(delayForFocusOnAwailableReward);
    if (const Shared<GameBoardParams> board = Board()) track->ScrollToAvailableReward(*board);
}

// The level is remembered only when the covers have gone. The Refresh at the end then draws the
// board as it is now, where Build had drawn the older level. With a pace of 2 seconds and a factor
// of 1.2 the list scrolls for 2.4.
Routine BattlePassPopup::PlayLevelUp() {
    isPlayingLevelUp_ = true;
    co_await Seconds(delayForFocusOnLastShownLevel);
    co_await levelUpBattlePass->Show(levelUp_.level);
    levelUpBattlePass->Hide();
    const double pace = levelUpBattlePass->LevelUpShowDelay;
    co_await track->Unlock(levelUp_, pace, pace * scrollWhenLevelupFactor);
    isPlayingLevelUp_ = false;
    BattlePass::RememberLevel(levelUp_.level);
    if (const Shared<GameBoardParams> board = Board()) track->Refresh(*board);
}

void BattlePassPopup::OnDisabled() {
    // Whoever leaves meanwhile has seen enough of it.
    if (std::exchange(isPlayingLevelUp_, false)) BattlePass::RememberLevel(levelUp_.level);
    BattlePassWindow::OnDisabled();
}

void BattlePassPopup::Hide() {
    if (isReady_) ReturnToBoard(PopupAnimationKind::LeftToRightShift, PopupAnimationKind::RightToLeftShift);
}

// Unlike Hide it does not ask for isReady_, so it can also close the window while new levels are
// playing.
void BattlePassPopup::HideCore() {
    if (!IsActiveAndEnabled() || IsAnimating()) return;
    topBarPlace->SetActive(false);
    if (GameSettings::IsVisibleMeta)
        MergeMenu::Get().TrySwitchToMeta();
    else
        MergeMenu::Get().ShowMainBoard();
    Close(nullptr, PopupAnimationKind::DownUpLineBounce);
}

void BattlePassPopup::DrawAhead() {
    RefreshHeader();  // each event has a banner of its own
    BattlePassWindow::DrawAhead();
}

void BattlePassPopup::RefreshHeader() {
    BattlePassWindow::RefreshHeader();
    const Shared<GameBoardParams> board = Board();
    if (!board) return;
    title->SetText(LocalizedText::Localize(board->titleKey));
    counts->SetSprite(EventPictures::Points(*board));
    // Without a banner for the event, or a skin of its name, the former picture or colours stay.
    if (const Ref<Sprite> picture = EventPictures::Banner(*board)) banner->SetSprite(picture);
    if (const auto skin = std::ranges::find(skins, board->skinName, &BattlePassSkin::of); skin != skins.end()) {
        sky->SetColor(skin->sky);
        ground->SetColor(skin->ground);
    }
}

}  // namespace hearth
