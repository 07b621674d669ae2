/*
 * Shows the level and the experience of the current board on a button, with a sign when an award
 * can be claimed. The level and experience kept here are those the bar will show once its running
 * animation has ended. Rebuild takes them from the board after each profile update, while
 * AnimateExpGrowth moves them on as points drop, without waiting for the profile.
 */
#include "events/screen/pass/BattlePassMenuButton.h"

#include <algorithm>

#include "board/rules/BoardController.h"
#include "core/GameRegister.h"
#include "data/model/CurrentBoardContext.h"
#include "data/sync/Session.h"
#include "engine/content/ComponentType.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GraphicTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "events/rules/BattlePass.h"
#include "events/screen/pass/BattlePassPopup.h"
#include "events/screen/pass/LevelBar.h"
#include "ui/helpers/EventPictures.h"
#include "ui/helpers/UiUtils.h"
#include "ui/popups/Windows.h"

namespace hearth {

HEARTHFOLD_COMPONENT(BattlePassMenuButton);

namespace {

constexpr double StepSeconds = 0.5;

Shared<GameBoardParams> Board() {
    return GameRegister::Get<CurrentBoardContext>().BoardParams();
}

}  // namespace

void BattlePassMenuButton::OnFirstActive() {
    GameRegister::Get<BoardController>().OnCurrencyDropped.Add({this, [this](AssetKind kind, int count, int) {
                                                                    if (kind == AssetKind::GameBoardEvent_BpExperience)
                                                                        AnimateExpGrowth(count);
                                                                }});
    GameRegister::Get<Session>().ProfileUpdated.Add({this, [this](bool, bool) { Rebuild(); }});
}

void BattlePassMenuButton::OnEnabled() {
    if (const auto pass = Windows::Find<BattlePassPopup>(); pass && Board()) pass->DrawAhead();
}

void BattlePassMenuButton::Rebuild() {
    const Shared<GameBoardParams> board = Board();
    if (!board) return;
    // A growth still running would go on drawing its old values over those from the board.
    Tweens::Get().Stop(*this);
    shownLevel_ = board->level;
    shownExperience_ = board->experience;
    progress->ShowLevel(board->boardId, shownLevel_, shownExperience_);
    currency->SetSprite(EventPictures::Points(*board));
    Tweens::Get().Stop(*notificationIcon);
    notificationIcon->SetAlpha(1);
    notificationIcon->Object().SetActive(BattlePass::FindClaimableLevel(*board) > 0);
}

void BattlePassMenuButton::AnimateExpGrowth(int gained) {
    const Shared<GameBoardParams> board = Board();
    if (!board || gained <= 0) return;
    const int boardId = board->boardId;
    // shownLevel_ and shownExperience_ already include those points, so the bar must be brought
    // there before it grows further.
    Tweens::Get().Complete(*this);  // the points before these
    Sequence steps(*this);
    // Each round fills the bar up to the next level at most. At 80 of 100 with 50 gained it grows
    // to 100, moves up a level and, if that one needs 200, grows from 0 to 30.
    while (gained > 0) {
        const Maybe<EventTrack::Level> next = EventTrack::NextLevel(boardId, shownLevel_);
        // Behind the last level the bar has nothing to fill, and the points left over aren't
        // shown.
        if (!next) break;
        const int needed = next->experience, from = shownExperience_;
        shownExperience_ = std::min(from + gained, needed);
        steps.Append(progress->Grow(from, shownExperience_, needed, StepSeconds));
        gained -= shownExperience_ - from;
        if (shownExperience_ < needed) break;
        ++shownLevel_;
        shownExperience_ = 0;
        // The level is captured by value, since the loop has run to its end before this step plays
        // and shownLevel_ may be higher by then.
        steps.AppendCall({this, [this, boardId, reached = shownLevel_] {
                              progress->ShowLevel(boardId, reached, 0);
                              UiUtils::Punch(progress->level->GetTransform());
                          }});
    }
    Sounds::Get().Play("Change1");
    std::move(steps).OnComplete({this, &BattlePassMenuButton::ShowNotificationIfClaimable}).Start();
}

void BattlePassMenuButton::ShowNotificationIfClaimable() {
    const Shared<GameBoardParams> board = Board();
    // A sign that is already there isn't faded in a second time.
    if (!board || !BattlePass::FindClaimableLevel(*board) || notificationIcon->Object().IsActive()) return;
    notificationIcon->SetAlpha(0);
    notificationIcon->Object().SetActive(true);
    FadeTo(*notificationIcon, 1, 0.5).Start();
}

void BattlePassMenuButton::OnClick() {
    if (const auto pass = Windows::Find<BattlePassPopup>()) pass->Show();
}

}  // namespace hearth
