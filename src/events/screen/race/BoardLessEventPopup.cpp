/*
 * Shows the way to the next award of an event and hands over those that are reached.
 * RefreshProgress either sets the bar or, for an unclaimed level, starts FillRoutine and then
 * Claim. The answer goes to OnGiven, which shows the awards and refreshes again, so several levels
 * follow one another, or to OnFailed, which closes the window. The screener holds back taps from
 * the start of a fill until the answer, and is also up while the tooltip is open.
 */
#include "events/screen/race/BoardLessEventPopup.h"

#include "board/screen/MergeMenu.h"
#include "core/GameRegister.h"
#include "core/time/DurationFormatter.h"
#include "data/model/ServerClock.h"
#include "economy/rules/BuffService.h"
#include "engine/animation/Animator.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/TransformTweens.h"
#include "engine/system/Localization.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "events/rules/EventAwards.h"
#include "events/rules/GameEventService.h"
#include "events/screen/EventWays.h"
#include "events/screen/PointsBar.h"
#include "events/screen/ShowEventAwards.h"
#include "events/screen/race/ChestRewardsTooltip.h"
#include "notices/PurchaseErrorMessages.h"
#include "ui/helpers/SpriteStore.h"
#include "ui/hud/OnlineCheck.h"
#include "ui/popups/Windows.h"
#include "ui/widgets/RewardPresentation.h"

namespace hearth {

HEARTHFOLD_COMPONENT(BoardLessEventPopup);

namespace {

GameEventService& Events() {
    return GameRegister::Get<GameEventService>();
}
// Asked anew each time: the server's answers replace it.
Shared<GameBoardParams> Board() {
    return Events().GetActiveEventBoard(GameBoardType::BoardLess);
}

}  // namespace

// --- Opening and closing ---

void BoardLessEventPopup::Show() {
    if (!Board() || IsActiveAndEnabled()) return;
    IsTriggerNext = false;
    rewardsTooltip->Object().SetActive(false);
    screener->Object().SetActive(false);
    const std::string name = "title_bookclub_";
    const Ref<Sprite> translated = SpriteStore::GetSprite(name + Localization::Get().CurrentCode());
    // A language without its own title gets the English one: for "fr" it tries title_bookclub_fr,
    // then title_bookclub_en.
    title->SetSprite(translated ? translated : SpriteStore::GetSprite(name + "en"));
    Open(nullptr, PopupAnimationKind::DownUpBounce);
    // Must follow Open, since it leaves early while the window is inactive.
    RefreshProgress(false);
}

void BoardLessEventPopup::Hide() {
    Close({this, [this] { ShowNextPopup(); }}, PopupAnimationKind::DownUpBounce);
}

void BoardLessEventPopup::OnBack() {
    // Back closes the tooltip first. A screener without a tooltip means that an award is on its
    // way, and then back does nothing.
    if (rewardsTooltip->IsActiveAndEnabled())
        HideRewardsTooltip();
    else if (!screener->IsActiveAndEnabled())
        Hide();
}

void BoardLessEventPopup::OnDisabled() {
    screener->Object().SetActive(false);
    PopupWindow::OnDisabled();
}

void BoardLessEventPopup::OnGoClick() {
    Hide();
    if (const auto board = Windows::Find<MergeMenu>(); !Windows::IsOpen(board))
        board->Show(PopupAnimationKind::DownUpBounce, false);
}

void BoardLessEventPopup::SetTimer(const std::string& text) {
    timer->SetText(text);
    // The buff's countdown has no clock of its own here and moves along with the event's timer.
    UpdateBuffTimer();
}

// --- The next level ---

void BoardLessEventPopup::RefreshProgress(bool isAnimated) {
    // Stands before the checks, so the notification is renewed even while this window is closed or
    // a claim runs.
    GameRegister::Get<EventWays>().UpdateBoardLessNotification();
    if (!IsActiveAndEnabled() || IsClaiming()) return;
    const Shared<GameBoardParams> board = Board();
    if (!board) return Hide();
    const Maybe<EventTrack::Level> next = EventTrack::NextLevel(*board),
                                   reached = Events().FindUnclaimedRewardLevel(*board, true);
    // From here on, if no level is reached, there is a next one; the last lines rely on that.
    if (!next && !reached) return Hide();
    CheckBuff();
    boxFX->SetActive(false);
    if (reached) {
        // Only the level's number is kept for the claim, which is dropped if the window was closed
        // during the fill.
        claiming_ = StartRoutine(FillRoutine(*reached), {this, [this, level = reached->level] {
                                                             if (IsActiveAndEnabled()) Claim(level);
                                                         }});
        return;
    }
    // With 30 of 100 points the bar shows 30 at once, or starts at 0 and grows to 30 within a
    // second.
    progress->Show(isAnimated ? 0 : board->experience, next->experience);
    if (isAnimated) progress->Grow(0, board->experience, next->experience, 1).Start();
}

// While it runs, each merge brings twice as much.
void BoardLessEventPopup::CheckBuff() {
    const bool isDoubled = GameRegister::Get<BuffService>().IsBuffActive(BuffKind::DoublingEventCurrency);
    // The parent is switched, so what surrounds the text disappears with it.
    buffTimer->Object().Parent()->SetActive(isDoubled);
    currencyIcon->SetSprite(isDoubled ? "MainBoardEventCurrency_x2" : "MainBoardEventCurrency");
    if (isDoubled) UpdateBuffTimer();
}

void BoardLessEventPopup::UpdateBuffTimer() {
    if (!buffTimer->IsActiveAndEnabled()) return;
    const auto buff = GameRegister::Get<BuffService>().GetActiveBuff(BuffKind::DoublingEventCurrency);
    // The buff has run out between two updates: CheckBuff hides the timer and brings back the
    // plain icon.
    if (!buff) return CheckBuff();
    buffTimer->SetText("x2  " + DurationFormatter::FormatClock(buff->expired - GameRegister::Get<ServerClock>().Now()));
}

void BoardLessEventPopup::ShowRewards() {
    const Shared<GameBoardParams> board = Board();
    const auto level = board ? Events().FindUnclaimedRewardLevel(*board, false) : Maybe<EventTrack::Level>();
    if (!level) return;
    screener->Object().SetActive(true);
    rewardsTooltip->Show(RewardPresentation::ParseRewards(level->rewards));
}

void BoardLessEventPopup::HideRewardsTooltip() {
    if (!rewardsTooltip->IsActiveAndEnabled()) return;  // the award of a level is on its way
    rewardsTooltip->OnHideClick();
    screener->Object().SetActive(false);
}

// --- Awards ---

bool BoardLessEventPopup::IsClaiming() const {
    const Shared<GameBoardParams> board = Board();
    // A claim has two phases: the routine covers the fill, and EventAwards the time until the
    // answer. Without the second, a refresh in between could start the same level again.
    return claiming_.IsRunning() || (board && GameRegister::Get<EventAwards>().IsAnyOnItsWay(board->boardId));
}

// The bar fills once more, and the box begins to shine.
Routine BoardLessEventPopup::FillRoutine(EventTrack::Level level) {
    // The bar starts to grow at 0.5 seconds and is full at 1.5. The shine appears at 1.4, just
    // before that, and has grown by 1.9; the claim follows at 2.
    screener->Object().SetActive(true);
    progress->Show(0, level.experience);
    co_await Seconds(0.5);
    progress->Grow(0, level.experience, level.experience, 1).Start();
    animator->SetTrigger("Bounce");
    co_await Seconds(0.9);
    boxFX->SetActive(true);
    boxFX->GetTransform().SetLocalScale(0);
    ScaleTo(boxFX->GetTransform(), 1, 0.5).With(EaseKind::OutBack).Start();
    co_await Seconds(0.6);
}

void BoardLessEventPopup::Claim(int level) {
    const Shared<GameBoardParams> board = Board();
    if (!board) return Hide();
    if (!OnlineCheck::IsOnline()) {
        PurchaseErrorMessages::ShowInternetRequired();
        // OnDisabled takes away the screener that the fill has put up.
        return Hide();  // it is offered again the next time
    }
    GameRegister::Get<EventAwards>().Claim({.boardId = board->boardId, .level = level},
                                           {this, &BoardLessEventPopup::OnGiven},
                                           {this, &BoardLessEventPopup::OnFailed});
}

void BoardLessEventPopup::OnGiven(const std::vector<GenericAwardStructure>& awards) {
    screener->Object().SetActive(false);
    // The refresh is passed on as a callback; it starts the next claim or lets the bar grow from
    // 0.
    ShowEventAwards(awards, &animator->GetTransform(), true, {this, [this] { RefreshProgress(true); }});
}

void BoardLessEventPopup::OnFailed(ServerResultCode code) {
    PurchaseErrorMessages::ShowError(code);
    screener->Object().SetActive(false);
    Hide();
}

}  // namespace hearth
