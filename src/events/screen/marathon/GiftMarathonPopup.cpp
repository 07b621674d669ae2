/*
 * Runs the window of the gift marathon, from its steps to the celebration of the last present.
 * Show resets the window and fills the content for three or six steps. After the last present
 * ShowCompleteMarathon swaps the steps for the rewards, and the next OK lets them fly off and
 * closes the window. The routines wait for their tweens by time, so durations and pauses belong
 * together, and the screener blocks input while they run.
 */
#include "events/screen/marathon/GiftMarathonPopup.h"

#include "board/screen/MergeMenu.h"
#include "board/screen/rewards/FlyRewards.h"
#include "core/GameRegister.h"
#include "data/model/PlayerProfile.h"
#include "engine/animation/Animator.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/TransformTweens.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GraphicTweens.h"
#include "engine/ui/Text.h"
#include "events/rules/GiftMarathonService.h"
#include "events/screen/marathon/GiftMarathonStepsContent.h"
#include "protocol/record/ProfileRecords.h"
#include "ui/hud/TopMenu.h"
#include "ui/popups/Windows.h"
#include "ui/widgets/RewardsPanel.h"

namespace hearth {

HEARTHFOLD_COMPONENT(GiftMarathonPopup);

void GiftMarathonPopup::Show() {
    const GiftMarathonService& service = GameRegister::Get<GiftMarathonService>();
    if (!service.IsMarathonActive()) return;
    BasePopup::Show();
    IsTriggerNext = false;
    // The celebration shrinks the steps to 0 and Collect fades the graphics out, so both are
    // undone before the window is used again.
    stepsContainer->SetLocalScale(1);
    stepsContainer->Object().SetActive(true);
    completeContainer->Object().SetActive(false);
    ToggleScreener(false);
    Tweens::Get().Stop(*graphicsGroup);
    graphicsGroup->SetAlpha(1);
    const bool hasSix = service.HasSixSteps();
    threeStepsContent->Object().SetActive(!hasSix);
    sixStepsContent->Object().SetActive(hasSix);
    (hasSix ? sixStepsContent : threeStepsContent)->Init(*GameRegister::Get<PlayerProfile>().giftMarathon, !hasSix);
}

void GiftMarathonPopup::Hide(Action onHidden) {
    // The caller's action runs before the next popup of the chain is brought up.
    Close({this, [this, onHidden] {
               onHidden.CallIfAlive();
               ShowNextPopup();
           }});
}

void GiftMarathonPopup::OnOkClick() {
    // The visible container decides what OK means: collecting after the celebration, plain closing
    // before it.
    if (completeContainer->Object().IsActive())
        StartRoutine(Collect(), {this, &GiftMarathonPopup::OnCollected});
    else
        BasePopup::OnOkClick();
}

void GiftMarathonPopup::OnBack() {
    // The screener only takes taps, so the back key must be held off here, or it could start
    // Collect in the middle of a routine.
    if (!screener->IsActive()) OnOkClick();
}

// What it gave may not have been seen by the counters yet.
void GiftMarathonPopup::OnDisabled() {
    TopMenu::Get().ResumeAll();
    BasePopup::OnDisabled();
}

void GiftMarathonPopup::ToggleScreener(bool isOn) {
    screener->SetActive(isOn);
}

void GiftMarathonPopup::SetTimerText(const std::string& text) {
    // Both contents get the text, so it doesn't matter which of them is shown.
    for (const Ref<GiftMarathonStepsContent>& content : {threeStepsContent, sixStepsContent})
        content->timer->SetText(text);
}

void GiftMarathonPopup::Stamp(Animator& mark) {
    mark.Object().SetActive(true);
    // Starting from 0 lets the same mark be stamped again; it ends at one and a half times its
    // size.
    mark.GetTransform().SetLocalScale(0);
    ScaleTo(mark.GetTransform(), 1.5f, 0.2).Start();
    mark.SetTrigger("action2");
}

// --- The end ---

void GiftMarathonPopup::ShowCompleteMarathon(const MarathonStepStructure& step) {
    // The panel has to be filled first, because Complete takes its shown cells.
    rewardsPanel->Init(step.awards);
    StartRoutine(Complete(), {this, [this] {
                                  tapToClaim->SetActive(true);
                                  ToggleScreener(false);
                              }});
}

Routine GiftMarathonPopup::Complete() {
    ToggleScreener(true);
    // What it gives flies home.
    if (const auto board = Windows::Find<MergeMenu>(); Windows::IsOpen(board)) {
        board->Hide({.kind = PopupAnimationKind::DownUpBounce});
        co_await Seconds(0.5);
    }
    const std::vector<Ref<RewardCell>> cells = rewardsPanel->ShownCells();
    tapToClaim->SetActive(false);
    completedLabel->SetLocalScale(0);
    checkAnimation->GetTransform().SetLocalScale(0);
    // All is shrunk while its container is still hidden, so nothing flashes up at full size before
    // its turn.
    for (const Ref<RewardCell>& cell : cells) cell->GetTransform().SetLocalScale(0);
    ScaleTo(*stepsContainer, 0, 0.3).Start();
    co_await Seconds(0.3);

    stepsContainer->Object().SetActive(false);
    completeContainer->Object().SetActive(true);
    completeContainer->SetLocalScale(0);
    ScaleTo(*completeContainer, 1, 0.3).Start();
    // The container grows for 0.3 seconds, and the other 0.3 are a pause before the label.
    co_await Seconds(0.6);

    ScaleTo(*completedLabel, 1, 0.3).With(EaseKind::OutBack).Start();
    Stamp(*checkAnimation);
    Sounds::Get().Play("Check");
    co_await Seconds(1);

    // Each cell starts 0.2 seconds after the one before but grows for 0.3, so they overlap. With 3
    // cells the loop ends at 0.6 while the last one grows until 0.7; the wait below covers that.
    for (const Ref<RewardCell>& cell : cells) {
        ScaleTo(cell->GetTransform(), 1, 0.3).With(EaseKind::OutBack).Start();
        co_await Seconds(0.2);
    }
    co_await Seconds(0.7);
}

Routine GiftMarathonPopup::Collect() {
    ToggleScreener(true);
    FadeTo(*dimmer_, 0, 0.5).Start();
    FadeTo(*graphicsGroup, 0, 0.5).Start();
    co_await Seconds(0.5);
    // The window must stay active until the flight is over, as the cells that fly belong to its
    // panel.
    co_await FlyRewards(rewardsPanel->ShownCells());
}

void GiftMarathonPopup::OnCollected() {
    ToggleScreener(false);
    // Everything has faded out already, so the window is switched off directly, without the
    // closing animation of Close.
    Object().SetActive(false);
    ShowNextPopup();
}

}  // namespace hearth
