/*
 * Holds what the windows of a pass share: filling the track, the header and its timer, and taking
 * awards. A press on a row or the chest is checked here, sent to the server through EventAwards,
 * and only its answer leads to the showing of awards and to a Refresh. Since answers come later,
 * the callbacks ask for the board, the row or the chest again, or check that they are still there.
 * A derived window calls Build when it is shown, and ReturnToBoard to leave.
 */
#include "events/screen/pass/BattlePassWindow.h"

#include "board/screen/BoardGuest.h"
#include "board/screen/MergeMenu.h"
#include "core/GameRegister.h"
#include "core/logging/MobileLogger.h"
#include "core/time/DurationFormatter.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/ServerClock.h"
#include "engine/base/Text.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "events/rules/EventAwards.h"
#include "events/rules/GameEventService.h"
#include "events/screen/ShowEventAwards.h"
#include "events/screen/pass/BattlePassActivation.h"
#include "events/screen/pass/BattlePassChest.h"
#include "events/screen/pass/BattlePassItem.h"
#include "events/screen/pass/BattlePassSide.h"
#include "events/screen/pass/BattlePassTrack.h"
#include "events/screen/pass/LevelBar.h"
#include "notices/PurchaseErrorMessages.h"
#include "ui/hud/OnlineCheck.h"
#include "ui/widgets/UITweenerGroup.h"

namespace hearth {

Shared<GameBoardParams> BattlePassWindow::Board() {
    return GameRegister::Get<CurrentBoardContext>().BoardParams();
}

void BattlePassWindow::Build(const BattlePass::LevelUp& levelUp) {
    track->Build(Board(), levelUp, {this, &BattlePassWindow::Claim}, {this, &BattlePassWindow::ClaimChestReward});
    // Build assigns this anew at each showing, so the reactions do not pile up. A window that is
    // not active plays nothing.
    activation->Activated = {this, [this] {
                                 if (IsActiveAndEnabled()) StartRoutine(PlayActivation());
                             }};
    RefreshHeader();
}

void BattlePassWindow::Refresh() {
    RefreshHeader();
    if (const Shared<GameBoardParams> board = Board()) track->Refresh(*board);
}

void BattlePassWindow::RefreshHeader() {
    const Shared<GameBoardParams> board = Board();
    // The board may be null here, and the timer and the bar then go blank too. Windows that
    // override this call it first and add their own parts.
    activation->Refresh(board);
    UpdateTimer();
    if (board)
        progress->ShowLevel(board->boardId, board->level, board->experience);
    else
        progress->ShowNothing();
}

void BattlePassWindow::UpdateTimer() {
    const Shared<GameBoardParams> board = Board();
    timer->SetText(board ? DurationFormatter::FormatShort(board->finish - GameRegister::Get<ServerClock>().Now()) : "");
}

// The button is rebuilt before the board comes in, so that it already shows what was taken here.
// The id comes from the context and not from the event's board, and so the way back also works
// when Board() is null.
void BattlePassWindow::ReturnToBoard(PopupAnimationKind boardKind, PopupAnimationKind kind) {
    if (IsAnimating()) return;
    MergeMenu& board = MergeMenu::Get();
    board.BattlePassButton->Rebuild();
    board.Show(GameRegister::Get<CurrentBoardContext>().BoardId, boardKind);
    PopupAnimations::Hide(*this, kind);
}

void BattlePassWindow::OnEnabled() {
    PopupWindow::OnEnabled();
    // Paired with the Remove in OnDisabled: the timer follows the service only while the window is
    // enabled.
    GameRegister::Get<GameEventService>().Refreshed.AddOnce(this, &BattlePassWindow::UpdateTimer);
}

void BattlePassWindow::OnDisabled() {
    GameRegister::Get<GameEventService>().Refreshed.Remove(this, &BattlePassWindow::UpdateTimer);
    PopupWindow::OnDisabled();
}

// --- What the player takes from the track ---

void BattlePassWindow::Claim(BattlePassItem& cell, bool isPaid) {
    // The paid side needs the pass, and a reward that was taken is not asked for twice. Both are
    // checked before the connection, so they end without a request.
    const Shared<GameBoardParams> board = Board();
    if (!board || (isPaid && !board->hasBattlePass)) return MobileLogger::Warning("Battle Pass has not purchased!");
    if (EventTrack::IsTaken(*board, cell.Level(), isPaid))
        return MobileLogger::Warning(Format("The reward has already been collected: level {0}, state '{1}'",
                                            cell.Level(), isPaid ? "expensive" : "free"));
    if (!OnlineCheck::IsOnline()) return;
    // Runs only after the awards were shown. By then a new Build may have destroyed the row or the
    // window may be closed, so both are checked before the row is animated.
    const auto collect = [this, cell = Ref(&cell), isPaid] {
        if (cell && IsActiveAndEnabled())
            StartRoutine(AnimateCollect(cell, isPaid), {this, &BattlePassWindow::OnCollected});
    };
    const auto onGiven = [=, this, cell = Ref(&cell)](const std::vector<GenericAwardStructure>& awards) {
        ShowEventAwards(awards, cell ? cell->Side(isPaid)->awards : nullptr, true, {this, collect});
    };
    GameRegister::Get<EventAwards>().Claim({.boardId = board->boardId, .level = cell.Level(), .isPaid = isPaid},
                                           {this, onGiven}, {this, &BattlePassWindow::OnFailed});
}

// The refresh draws the track again from the current board, whatever the player had pressed.
void BattlePassWindow::OnFailed(ServerResultCode code) {
    PurchaseErrorMessages::ShowError(code);
    Refresh();
}

void BattlePassWindow::ClaimChestReward() {
    const Shared<GameBoardParams> board = Board();
    const std::vector<int> waiting = board ? BattlePass::GetWaitingChests(*board) : std::vector<int>();
    if (waiting.empty() || !OnlineCheck::IsOnline()) return;
    const auto onGiven = [this](const std::vector<GenericAwardStructure>& awards) {
        const Ref<BattlePassChest> chest = track->Chest();
        ShowEventAwards(awards, chest ? &chest->chestImage->GetTransform() : nullptr, true,
                        {this, &BattlePassWindow::Refresh});
    };
    // One press takes one chest, the first that waits: with 31 and 32 waiting it asks for 31, and
    // 32 is left for the next press.
    GameRegister::Get<EventAwards>().Claim({.boardId = board->boardId, .level = waiting.front()}, {this, onGiven},
                                           {this, &BattlePassWindow::OnFailed});
}

// The list holds still while the awards leave it.
Routine BattlePassWindow::AnimateCollect(Ref<BattlePassItem> cell, bool isPaid) {
    track->SetScrolling(false);
    cell->Side(isPaid)->AnimateTaken();
    // As long as the moves and fades of AnimateTaken last; OnCollected then frees the list and
    // refreshes it.
    co_await Seconds(1);
}

void BattlePassWindow::OnCollected() {
    track->SetScrolling(true);
    Refresh();
}

// The refresh waits until both animations are over, for it would set the offered look at once and
// leave nothing to play. Without a board the level is 0, and no row is offered.
Routine BattlePassWindow::PlayActivation() {
    const Shared<GameBoardParams> board = Board();
    co_await track->OpenPaidSide(board ? board->level : 0);
    co_await activation->ShowDone();
    Refresh();
    // They began to hop at different moments.
    GameRegister::Get<UITweenerGroup>().RestartAll();
}

}  // namespace hearth
