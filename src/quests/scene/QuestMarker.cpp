/*
 * Draws the bubble of one quest, animates its size and turns a tap into opening the quest. OnBuilt
 * notes the scale that later animations refer to, so it has to come before them. Initialize sets
 * the quest and its look; with an id of 0 taps are ignored. Hiding shrinks the bubble but leaves
 * its object switched on, and isHidden_ is what stops taps.
 */
#include "quests/scene/QuestMarker.h"

#include "core/GameRegister.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/ResourceManager.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/TransformTweens.h"
#include "quests/rules/QuestManager.h"
#include "quests/scene/SceneQuestManager.h"
#include "quests/screen/QuestPicture.h"
#include "ui/connection/ConnectionStatusPresenter.h"
#include "ui/hud/Hud.h"
#include "ui/hud/IQuestBox.h"
#include "ui/popups/Windows.h"

namespace hearth {

HEARTHFOLD_COMPONENT(QuestMarker);

void QuestMarker::OnBuilt() {
    restingScale_ = bubleImage->GetTransform().LocalScale();
}

void QuestMarker::Initialize(const QuestResource& quest, const PlayerProfile& profile, bool highlighted) {
    questId_ = quest.id;
    // A required level of 0 means none. At level 5 a quest for level 5 is open, one for level 6 is
    // locked.
    const bool isLocked = quest.requiredLevel != 0 && profile.Level() < quest.requiredLevel;
    lockImage->Object().SetActive(isLocked);
    starImage->Object().SetActive(!isLocked);
    canBeCompletedImage->Object().SetActive(highlighted && !isLocked);
    if (isLocked) return;
    starImage->SetSprite(PictureOf(quest));
    bubleImage->SetSprite(highlighted ? completedBack : defaultBack);
}

Tween QuestMarker::ScaleBubble(float share) const {
    Transform& bubble = bubleImage->GetTransform();
    // A tween that still runs is brought to its end first, or two of them would set the same
    // scale.
    Tweens::Get().Complete(bubble);
    return ScaleTo(bubble, restingScale_ * share, 0.5);
}

void QuestMarker::Hide() {
    isHidden_ = true;
    ScaleBubble(0).Unscaled().Start();
}

void QuestMarker::HideAtOnce() {
    isHidden_ = true;
    bubleImage->GetTransform().SetLocalScale(0);
}

void QuestMarker::Show() {
    isHidden_ = false;
    ScaleBubble(1).Unscaled().Start();
}

void QuestMarker::Appear() {
    bubleImage->GetTransform().SetLocalScale(0);
    // While hidden it stays at scale 0 until Show lets it grow.
    if (!isHidden_) ScaleBubble(1).Start();
}

void QuestMarker::HandleClick(bool needTweenBtn) {
    if (questId_ == 0 || isHidden_) return;
    const auto* home = GameRegister::Find<SceneQuestManager>();
    if (home && home->IsMarkerBanned && home->IsMarkerBanned(questId_)) return;

    Transform& bubble = bubleImage->GetTransform();
    // Back to the resting scale before the punch, so that quick taps, or one while the bubble
    // still grows, don't leave it at a wrong size.
    Tweens::Get().Stop(bubble);
    bubble.SetLocalScale(restingScale_);
    PunchScale(bubble, {0.15f, 0.15f, 0.15f}, 0.15, 5, 0.5f).Start();
    const Shared<QuestResource> quest = GameRegister::Get<ResourceManager>().GetQuest(questId_);
    if (lockImage->Object().IsSelfActive()) return Hud::Get().ShowLevelNeeded(quest->requiredLevel);
    // The quest is captured by value and the marker not at all, so this may run after the marker
    // has gone.
    GameRegister::Get<ConnectionStatusPresenter>().RunIfOnline([quest, needTweenBtn] {
        QuestManager& quests = GameRegister::Get<QuestManager>();
        const auto open = [=, &quests] {
            if (const auto box = Windows::Find<IQuestBox>()) box->Show(quest, needTweenBtn, nullptr, false);
            quests.RaiseQuestEvent(quest, quests.CanComplete(*quest) ? QuestEvent::ClickedMarker : QuestEvent::Focused);
        };
        // On false the quest is opened here; otherwise that is left to Introduce, which was given
        // `open`.
        if (!quests.Introduce(quest, open)) open();
    });
}

}  // namespace hearth
