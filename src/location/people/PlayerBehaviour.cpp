/*
 * Keeps account of what occupies the character the player leads: a tapped point, the walk to a
 * quest's marker, or the reaction to a completed quest. Each has a member that IsBusy reads. The
 * tapped point is dropped in the frame update once she no longer walks there, while the two flags
 * are cleared by the quest's window closing, the reaction's end or Reset.
 */
#include "location/people/PlayerBehaviour.h"

#include <cmath>

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "engine/content/ComponentType.h"
#include "location/scene/IsoPositionResolver.h"
#include "quests/rules/IQuestObjectsReference.h"
#include "quests/rules/QuestManager.h"
#include "quests/rules/QuestWorldStateService.h"

namespace hearth {

HEARTHFOLD_COMPONENT(PlayerBehaviour);

bool PlayerBehaviour::TurnToCamera() {
    constexpr float towardsUs = -90, nearEnough = 15;
    // This direction has the heading -90. A speed above 0 turns only a part of the way, so the
    // method has to be called again until it returns true.
    turning_->TurnAgent({0, 0, -1}, 0.75f);
    // The remainder makes full circles vanish: 265 is 355 away from -90, which becomes -5 and is
    // near enough. A heading of -70 is 20 away and isn't.
    return std::abs(std::remainder(turning_->Heading() - towardsUs, 360.f)) <= nearEnough;
}

void PlayerBehaviour::OnFrame() {
    // Comes before the base's frame, so that a walk that has ended no longer makes her busy in it.
    if (!movement_.IsWalkingTo(tappedPoint_)) tappedPoint_.reset();
    CharacterBehaviour::OnFrame();
}

bool PlayerBehaviour::IsBusy() const {
    return tappedPoint_ || playingQuestCompleted_ || walkingToMarker_ ||
           GameRegister::Get<QuestManager>().questAnimationRunning.Any() || CharacterBehaviour::IsBusy();
}

void PlayerBehaviour::Reset() {
    CharacterBehaviour::Reset();
    // The tapped point stays; OnFrame drops it when the walk there is over.
    playingQuestCompleted_ = walkingToMarker_ = false;
}

void PlayerBehaviour::OnDisabled() {
    movement_.Stop();
    CharacterBehaviour::OnDisabled();
}

void PlayerBehaviour::NotifyAboutMove() {
    waypoints_->FreePoint(WhoTook());
    animation_->ResetOnBase();
    // Read from the navigation, which therefore must have its target before this is called.
    tappedPoint_ = navigation_->TargetPoint();
}

void PlayerBehaviour::OnMarkerClicked(const Quest& quest) {
    TakeOver(walkingToMarker_);
    // Without a reference, or where no place can be found, the marker stays empty and the quest's
    // id alone goes along. The same values are then saved, so the stored state agrees with the
    // walk.
    const auto reference = GameRegister::Get<QuestManager>().GetObjectsReference(quest->id);
    const Look marker = reference ? IsoPositionResolver::GetIsoPosition(reference->CenterObject()) : std::nullopt;
    GoToSpawnPoint(quest->id, marker, std::nullopt, nullptr);
    GameRegister::Get<QuestWorldStateService>().SaveSpawnState(WhoTook(), quest->id, marker, std::nullopt);
}

void PlayerBehaviour::OnCompleteClicked(const Quest&) {
    walkingToMarker_ = false;
}

void PlayerBehaviour::OnQuestCompletedAndQuestBoxHide(const Quest&) {
    if (GameSettings::ScreenplaysEnabled) return;  // there she is told what to do
    // The first animation with this key is played, and without one nothing changes. The walk is
    // paused until the reaction calls back, which lifts the pause and the flag together.
    for (const CharacterAnimation& animation : animation_->GetAvailableAnimations()) {
        if (animation.specialKey != AnimationKey::CompletedQuest) continue;
        TakeOver(playingQuestCompleted_);
        navigation_->SetPaused(true);
        return animation_->SetContinuousReaction(animation.stateValue, movement_.Speed(),
                                                 {this, [this] {
                                                      navigation_->SetPaused(false);
                                                      playingQuestCompleted_ = false;
                                                  }});
    }
}

}  // namespace hearth
