/*
 * Runs a quest's window from opening to completion. HandleComplete locks the window, may show an
 * advertisement, and asks the server; OnAnswer either fills the window anew or lets the rewards
 * fly and ends in Finish, which shows the next stage or plays the quest's completion. Meanwhile
 * the window holds the quest animation, pauses energy and keeps the counters still. OnDisabled
 * gives all of that back, so switching the object off is part of the normal end, not just of an
 * abort.
 */
#include "quests/screen/box/QuestBoxBase.h"

#include "board/screen/MergeMenu.h"
#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "core/LocalizedText.h"
#include "core/Wait.h"
#include "data/sync/ProgressSyncService.h"
#include "economy/rules/EnergyService.h"
#include "engine/scene/TransformTweens.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/LayoutController.h"
#include "engine/ui/Text.h"
#include "notices/LoadingOverlay.h"
#include "quests/rules/QuestLocalizationKeys.h"
#include "quests/rules/QuestManager.h"
#include "quests/rules/QuestScene.h"
#include "quests/screen/QuestRequirementListItem.h"
#include "services/rules/ads/AdvertisingBehaviour.h"
#include "services/rules/ads/InterstitialAdController.h"
#include "ui/helpers/UiUtils.h"
#include "ui/hud/TopMenu.h"

namespace hearth {

namespace {

QuestManager& Quests() {
    return GameRegister::Get<QuestManager>();
}

}  // namespace

void QuestBoxBase::Show(const Shared<QuestResource>& quest, bool hideHud, Action onShown, bool isCompact) {
    // While a completion runs, quest_ must stay the one that the answer is for.
    if (isCompleting_) return;
    OpenFor(quest, hideHud);
    SetCompact(isCompact);
    canvasGroup->SetAlpha(1);
    canvasGroup->GetTransform().SetLocalScale(1);
    itemsGroup->SetAlpha(1);
    GameRegister::Get<ProgressSyncService>().SyncNow();
    Refill();

    // With an action to follow, the window is not closable until it has popped in; the flag is set
    // just before that action runs. Without one it is closable from the start.
    isClosable_ = !onShown;
    hasPoppedIn_ = false;
    PopIn({this, [this, onShown] {
               isClosable_ = true;
               onShown();
               hasPoppedIn_ = true;
           }});
}

void QuestBoxBase::OnFirstActive() {
    QuestPopup::OnFirstActive();
    Quests().Invalidated.Add(this, &QuestBoxBase::LeaveIfDone);
}

void QuestBoxBase::Refill() {
    const bool canComplete = Quests().CanComplete(*quest_);
    btnText->SetText(LocalizedText::Localize(canComplete ? "QuestBoxComplete" : "StartNowButton"));
    completeButton->SetInteractable(true);
    // Refill runs again on the same button. Without this a click would call the earlier handler as
    // well, both completing the quest and leaving for the board.
    completeButton->Clicked.Clear();
    completeButton->Clicked.Add(this, canComplete ? &QuestBoxBase::HandleComplete : &QuestBoxBase::HandleStartClick);
    UiUtils::SetLabelText(title, QuestLocalizationKeys::GetName(*quest_));
    description->SetText(QuestLocalizationKeys::GetDescription(*quest_));
    questIdDebug->Object().SetActive(GameSettings::MainServer.IsTest());
    questIdDebug->SetText("ID: " + std::to_string(quest_->id));
    SetLook(canComplete ? 0 : 1);
    Fill(*quest_, canComplete);
    // Rows that are there again need their places before they are seen.
    RebuildLayout(rewards->Object());
}

// A layout may leave out what looks the same.
void QuestBoxBase::SetLook(std::size_t look) {
    // Look 0 is for a quest that can be completed, 1 for one that can't. A list with a single
    // sprite leaves the picture as it is for look 1.
    if (look < btnImageSprites.size()) completeButton->Object().Get<Image>()->SetSprite(btnImageSprites[look]);
    if (look < contentSprites.size()) UiUtils::SetSprite(content, contentSprites[look]);
    if (look < cellsSprites.size())
        for (const Ref<QuestRequirementListItem>& row : Object().GetAllBelow<QuestRequirementListItem>(true))
            UiUtils::SetSprite(row->back, cellsSprites[look]);
}

void QuestBoxBase::Hide(Action onHidden) {
    if (IsAnimating()) return;
    Shrink(std::move(onHidden));
    // Raised as the shrinking starts; `onHidden` runs only when it is over.
    Quests().RaiseQuestEvent(quest_, QuestEvent::CloseQuestBox);
}

// However it was closed, nothing that it has stopped stays so.
void QuestBoxBase::OnDisabled() {
    isClosable_ = isCompleting_ = false;
    animation_ = nullptr;
    SetWaiting(false);
    SetCountersStill(false);
    PopupWindow::OnDisabled();
}

// --- Completing ---

void QuestBoxBase::SetWaiting(bool isWaiting) {
    // Acts on a change only, so OnDisabled may call it at any time without hiding an overlay or
    // ending a pause that this window didn't start.
    if (std::exchange(isWaiting_, isWaiting) == isWaiting) return;
    GameRegister::Get<EnergyRegenService>().Paused = isWaiting;
    if (isWaiting)
        GameRegister::Get<LoadingOverlay>().ShowFaded(1, 1);
    else
        GameRegister::Get<LoadingOverlay>().Hide();
}

void QuestBoxBase::SetCountersStill(bool areStill) {
    // Keeps each suspend paired with one resume, however often this is called.
    if (std::exchange(areCountersStill_, areStill) == areStill) return;
    TopMenu& counters = TopMenu::Get();
    counters.UpdateUserLevel = !areStill;
    if (areStill) {
        counters.SuspendUpdateCredits();
        counters.SuspendUpdateEnergy();
    } else {
        counters.ResumeUpdateCredits();
        counters.ResumeUpdateEnergy();
        // After UpdateUserLevel is on again, to catch up with what changed while the counters
        // stood still.
        counters.UpdateUserLevelPanel();
    }
}

void QuestBoxBase::HandleComplete() {
    // A second tap must not ask the server twice. The flag falls with a refusal or in OnDisabled.
    if (isCompleting_ || IsAnimating()) return;
    isCompleting_ = true;
    animation_ = Quests().questAnimationRunning.Take();
    OnPressed();
    Transform& button = completeButton->GetTransform();
    PunchPosition(button, {0, -10}, 0.4, 8, 0.5f).With(EaseKind::InOutSine).Start();
    PunchScale(button, {0.1f, -0.1f}, 0.4, 8, 1).With(EaseKind::Linear).Start();
    completeButton->SetInteractable(false);
    Sounds::Get().Play("TaskComplete");
    Quests().RaiseQuestEvent(quest_, QuestEvent::ClickedComplete);
    // The overlay goes up before the advertisement and stays until the server's answer, so it
    // covers both waits.
    SetWaiting(true);
    AskForAdvertisement();
}

// Whatever comes of it, the quest goes on.
void QuestBoxBase::AskForAdvertisement() {
    InterstitialAdController* const advertisements = GameRegister::Get<AdvertisingBehaviour>().Interstitial();
    // Without an advertisement the server is asked at once, without the second of delay below.
    if (!advertisements || !GameSettings::IsInterstitialOnQuestStageStartEnabled) return AskServer();
    Wait::ForSeconds(1, {this, [=, this] {
                             advertisements->ShowInterstitial(AdPlacementKind::QuestStageInterstitial,
                                                              {this, [=, this](bool) {
                                                                   // Whether it was shown makes no difference: the next
                                                                   // one is loaded and the quest goes on.
                                                                   advertisements->PreloadInterstitial();
                                                                   AskServer();
                                                               }});
                         }});
}

void QuestBoxBase::AskServer() {
    // Before the request, or the counters could show the new sums before the rewards have flown to
    // them.
    SetCountersStill(true);
    Quests().CompleteQuest(quest_, {this, &QuestBoxBase::OnAnswer});
}

void QuestBoxBase::OnAnswer(bool isCompleted) {
    SetWaiting(false);
    if (!isCompleted) {
        // Must be cleared before LeaveIfDone below, which does nothing while a completion runs.
        isCompleting_ = false;
        animation_ = nullptr;
        SetCountersStill(false);
        if (!IsActiveAndEnabled()) return;
        Refill();
        return LeaveIfDone();
    }
    // Closed in the meantime: there is nothing to fly from, but the quest still has to be
    // finished.
    if (!IsActiveAndEnabled()) return Finish();
    std::vector<Ref<QuestRequirementListItem>> rows;
    // SetRewards has switched off the rows without a reward; only those in use fly.
    for (const Ref<SceneObject>& row : rewards->Object().ChildrenNow())
        if (const auto item = row->Get<QuestRequirementListItem>(); item && row->IsSelfActive()) rows.push_back(item);
    const bool areThereAny = !rows.empty();
    StartRoutine(FlyRewards(std::move(rows)), {this, [this, areThereAny] {
                                                   // FlyRewards has folded the panel already if there
                                                   // were rows. Without any it is still in full view
                                                   // and has to be hidden first.
                                                   if (areThereAny || !IsActiveAndEnabled())
                                                       Finish();
                                                   else
                                                       Hide({this, &QuestBoxBase::Finish});
                                               }});
}

// The server had done it already, and only its answer was lost. Its profile says so, now or a little later.
void QuestBoxBase::LeaveIfDone() {
    // A running completion is left alone, since OnAnswer closes the window itself, after the
    // flight.
    if (IsActiveAndEnabled() && !isCompleting_ && Quests().IsCompleted(*quest_)) Hide([] { ShowHud(true); });
}

void QuestBoxBase::Finish() {
    // Only a stage of the quest is done: here is the next one.
    if (!Quests().IsCompleted(*quest_)) {
        // This brings on OnDisabled, which clears isCompleting_; otherwise Show would return at
        // once and the next stage would not appear.
        Object().SetActive(false);
        GameRegister::Get<QuestScene>().ShowAllMarkers();
        return Show(quest_, true, nullptr, false);
    }
    // Still active after a flight, so the event is raised here. After Hide the window is off and
    // the event has been sent, and it isn't sent twice.
    if (IsActiveAndEnabled()) {
        Object().SetActive(false);
        Quests().RaiseQuestEvent(quest_, QuestEvent::CloseQuestBox);
    }
    // Holds the quest itself rather than this window, as it may run only once the board is hidden.
    const Action play = [quest = quest_] { Quests().PlayCompletion(quest); };
    // What changes in the home is seen there, and the board may have opened under this window.
    if (Quests().GetObjectsReference(quest_->id))
        MergeMenu::Get().Hide({.onHidden = play});
    else
        play();
}

}  // namespace hearth
