/*
 * Lets a behaviour tree lead somebody, and stops it while a dialog, a screenplay or a single
 * action needs them. Such an interrupt goes through TakeOver, which raises a flag and updates at
 * once, so that the tree lets go before the interrupt moves or animates anybody. UpdateBehaviour
 * compares busy now with busy before, to abort the tree once and to resume it once.
 */
#include "location/people/CharacterBehaviour.h"

#include "core/GameRegister.h"
#include "core/Wait.h"
#include "engine/base/Clock.h"
#include "engine/content/ComponentType.h"
#include "quests/rules/QuestWorldStateService.h"

namespace hearth {

void CharacterBehaviour::OnBuilt() {
    navigation_ = Object().Get<AbstractNavigation>();
    turning_ = Object().Get<IsoAnimationController>();
    animation_ = Object().Get<CharacterAnimationController>();
    fade_ = Object().Get<FadeController>();
    movement_.Init(Object());
    // Needs the component found above.
    animation_->Init(whoTook_);
}

void CharacterBehaviour::OnDisabled() {
    animation_->ResetItems();
}

void CharacterBehaviour::OnFrame() {
    // Comes before the tree and does not depend on it, so they can walk during an interrupt too.
    movement_.Update();
    UpdateBehaviour();
}

void CharacterBehaviour::UpdateBehaviour() {
    // Returns before wasBusy_ is touched, so a change in the meantime is still noticed later.
    if (!IsActivated() || !turnOnBehaviorTree) return;
    context_.Time = Clock::Get().Time();
    // Held, because a tick may end in their being placed anew.
    const BehaviourNode::Ptr root = root_;
    const bool isBusy = IsBusy(), wasBusy = std::exchange(wasBusy_, isBusy);
    if (isBusy) {
        if (!wasBusy) {
            // Only on the first busy update; done on each, the reset would end what the interrupt
            // itself plays.
            root->Abort();
            ResetMovementAndAnimation();
        }
        // Moved on with every busy update, so the delay counts from the last of them: last busy at
        // 20 seconds with a delay of 3, the tree ticks again from 23.
        livesAgainAt_ = context_.Time + delayAfterEndOfInterrupt_;
        return;
    }
    if (wasBusy) root->Resume();
    if (context_.Time >= livesAgainAt_) root->Tick(*this, context_);
}

bool CharacterBehaviour::Move() {
    // False when there is no point to go to, or when the navigation does not take it.
    const std::optional<Vector3> point = TakePoint(-1, SpawnPointMode::Random, false);
    return point && navigation_->SetTargetPoint(*point);
}

// Not while the story keeps them at a quest's place.
bool CharacterBehaviour::IsWalkingAllowed() const {
    // -1 means that no quest forbids it.
    return movement_.WalkSpeed() > 0 &&  // else it has no legs
           GameRegister::Get<QuestWorldStateService>().GetDeniedWalkingQuest(whoTook_) == -1;
}

void CharacterBehaviour::ResetMovementAndAnimation() {
    StopMoving();
    // Sets the speed and forgets the last reaction; ResetAnimation below also brings the dependent
    // animators to 0. A continuous reaction that is playing is left alone by both.
    animation_->SetReaction(0, movement_.Speed(), true);
    animation_->ResetItems();
    animation_->ResetAnimation();
}

void CharacterBehaviour::TakeOver(bool& flag) {
    // The flag has to be up before the update, which is what looks for a change.
    flag = true;
    UpdateBehaviour();
}

void CharacterBehaviour::StartMovingAction(std::string_view animationName, Action onStarted, Action onEnded) {
    UpdateBehaviour();
    ResetMovementAndAnimation();
    // onStarted waits for StartMoving. Without such an animation nothing would ever call that, so
    // it is called at once, and onEnded is dropped.
    if (animation_->TrySetContinuousReaction(animationName, movement_.Speed(), std::move(onEnded)))
        onMoveStarted_ = std::move(onStarted);
    else
        onStarted();
}

void CharacterBehaviour::StartMoving(float speed) {
    // Taken out before it is called, so it runs once for each start.
    std::exchange(onMoveStarted_, nullptr)();
    // The given speed counts only for those who walk backwards, so the direction must be turned
    // before this.
    if (turning_->InverseDirection) movement_.SetSpeed(speed);
}

void CharacterBehaviour::StopMoving() {
    SwitchToWalking();
    turning_->InverseDirection = false;
}

void CharacterBehaviour::OnDialogStarted(const Quest& quest, Look lookAtPoint) {
    TakeOver(inDialog_);
    GoToSpawnPoint(quest->id, lookAtPoint, std::nullopt, nullptr);
}

void CharacterBehaviour::OnPrepareForScreenplay(const Quest& quest, Look lookAtPoint, Look lookToward,
                                                Action onComplete) {
    if (!IsActivated()) BeginToLive();  // they were away, or on their way out
    TakeOver(preparedForScreenplay_);
    // Without a quest they are only held where they are; no place is sought or saved.
    if (!quest) return;
    GoToSpawnPoint(quest->id, lookAtPoint, lookToward, std::move(onComplete));
    GameRegister::Get<QuestWorldStateService>().SaveSpawnState(whoTook_, quest->id, lookAtPoint, lookToward);
}

void CharacterBehaviour::PerformCharacterAction(const std::string& animationName, float delay, Action onComplete) {
    TakeOver(performingAction_);
    ResetMovementAndAnimation();
    const Action act{this, [this, animationName, onComplete] {
                         // The animation is looked for after the delay. If there is none, the flag
                         // is lowered here and the end reported, so that nobody waits for it.
                         if (animation_->TrySetContinuousReaction(animationName, movement_.Speed(), onComplete)) return;
                         performingAction_ = false;
                         onComplete();
                     }};
    delay > 0 ? Wait::ForSeconds(delay, act) : act();
}

void CharacterBehaviour::PerformCharacterActionBegin(const std::string& animationName, float delay) {
    TakeOver(actionBegun_);
    ResetMovementAndAnimation();
    // The number is taken now and compared after the delay. If this one gets 4 and
    // PerformCharacterActionEnd raises the count to 5, the late start does nothing; a newer
    // beginning outdates it likewise.
    const Action act{this, [this, animationName, action = ++lastAction_] {
                         if (action == lastAction_) animation_->SetReaction(animationName, movement_.Speed(), false);
                     }};
    delay > 0 ? Wait::ForSeconds(delay, act) : act();
}

void CharacterBehaviour::PerformCharacterActionEnd() {
    ResetMovementAndAnimation();
    actionBegun_ = false;
    ++lastAction_;
}

std::optional<bool> CharacterBehaviour::CheckExistAnimation(std::string_view animationName) const {
    // No value means that no used animation has this name; false means that it plays once, true
    // that it loops. One marked as unused counts as absent here, though a reaction could still
    // find it by name.
    for (const CharacterAnimation& animation : animation_->GetAvailableAnimations())
        if (animation.animationName == animationName) return animation.isLooping;
    return std::nullopt;
}

}  // namespace hearth
