#include "location/people/CharacterBehaviour.h"

#include <algorithm>
#include <cmath>

#include "core/GameRegister.h"
#include "core/Wait.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/content/ComponentType.h"
#include "quests/rules/QuestManager.h"
#include "quests/rules/QuestWorldStateService.h"

namespace hearth {

void CharacterBehaviour::OnBuilt() {
    navigation_ = Object().Get<AbstractNavigation>();
    turning_ = Object().Get<IsoAnimationController>();
    animation_ = Object().Get<CharacterAnimationController>();
    fade_ = Object().Get<FadeController>();
    movement_.Init(Object());
    animation_->Init(whoTook_);
}

void CharacterBehaviour::OnDisabled() {
    animation_->ResetItems();
}

void CharacterBehaviour::OnFrame() {
    movement_.Update();
    UpdateBehaviour();
}

void CharacterBehaviour::UpdateBehaviour() {
    if (!isActivated_ || !turnOnBehaviorTree) return;
    const bool isBusy = IsBusy(), wasBusy = std::exchange(wasBusy_, isBusy);
    if (isBusy) {
        if (!wasBusy) ResetMovementAndAnimation();
        livesAgainAt_ = Clock::Get().Time() + delayAfterEndOfInterrupt_;
        return;
    }
    if (Clock::Get().Time() < livesAgainAt_) return;
    if (!life_) life_ = std::make_shared<SteppedRoutine>(Live());
    // Held, because a step may end in their being placed anew.
    const std::shared_ptr<SteppedRoutine> life = life_;
    if (!life->Step() && life == life_) life_ = nullptr;
}

Routine CharacterBehaviour::WanderAbout() {
    const std::optional<Vector3> point =
        IsWalkingAllowed() ? TakePoint(0, SpawnPointMode::Random, false) : std::nullopt;
    if (!point || !navigation_->SetTargetPoint(*point)) co_return;
    const std::optional<Vector3> target = navigation_->TargetPoint();
    while (movement_.IsWalkingTo(target)) co_await NextFrame();
    co_await RandomWait();
}

// Everything comes once before anything comes again.
Routine CharacterBehaviour::DoSomething(AnimationKey alsoUsed) {
    std::vector<CharacterAnimation> choice = animation_->GetAvailableAnimations();
    std::erase_if(choice, [&](const CharacterAnimation& each) {
        return each.specialKey != AnimationKey::Default && each.specialKey != alsoUsed;
    });
    const std::size_t count = choice.size();
    if (doneLately_.size() >= count) doneLately_.clear();
    std::erase_if(choice,
                  [&](const CharacterAnimation& each) { return std::ranges::count(doneLately_, each.stateValue) > 0; });
    if (choice.empty()) co_return;
    const CharacterAnimation chosen = choice[Random::Get().Int(0, static_cast<int>(choice.size()))];
    doneLately_.push_back(chosen.stateValue);
    if (chosen.specialKey == AnimationKey::Camera) co_await TurnToCamera();
    animation_->SetReaction(chosen.stateValue, movement_.Speed(), true);
    while (animation_->GetState() == chosen.stateValue || animation_->IsWaitSetupSettings()) co_await NextFrame();
}

Routine CharacterBehaviour::TurnToCamera() {
    constexpr float towardsUs = -90, nearEnough = 15;
    while (std::abs(std::remainder(turning_->Heading() - towardsUs, 360.f)) > nearEnough) {
        turning_->TurnAgent({0, 0, -1}, 0.75f);
        co_await NextFrame();
    }
}

Routine CharacterBehaviour::RandomWait() {
    const double end = Clock::Get().Time() + delayAfterEndAction_.At(Random::Get().Value());
    while (Clock::Get().Time() < end) co_await NextFrame();
}

// Not while the story keeps them at a quest's place.
bool CharacterBehaviour::IsWalkingAllowed() const {
    if (movement_.WalkSpeed() <= 0) return false;  // it has no legs
    QuestManager& quests = GameRegister::Get<QuestManager>();
    const auto edges = GameRegister::Get<QuestWorldStateService>().GetDeniedWalkingEdges(whoTook_);
    const auto open = quests.GetQuests();
    return std::ranges::none_of(edges, [&](const QuestEdge& edge) {
        const bool isReached = edge.from == edge.to || quests.IsCompleted(edge.from);
        return isReached && std::ranges::any_of(open, [&](const auto& quest) { return quest->id == edge.to; });
    });
}

void CharacterBehaviour::ResetMovementAndAnimation() {
    StopMoving();
    animation_->SetReaction(0, movement_.Speed(), true);
    animation_->ResetItems();
    animation_->ResetAnimation();
}

void CharacterBehaviour::TakeOver(bool& flag) {
    flag = true;
    UpdateBehaviour();
}

void CharacterBehaviour::StartMovingAction(std::string_view animationName, Action onStarted, Action onEnded) {
    UpdateBehaviour();
    ResetMovementAndAnimation();
    if (animation_->TrySetContinuousReaction(animationName, movement_.Speed(), std::move(onEnded)))
        onMoveStarted_ = std::move(onStarted);
    else
        onStarted();
}

void CharacterBehaviour::StartMoving(float speed) {
    std::exchange(onMoveStarted_, nullptr)();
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
    if (!isActivated_) BeginToLive();  // they were away, or on their way out
    TakeOver(preparedForScreenplay_);
    if (!quest) return;
    GoToSpawnPoint(quest->id, lookAtPoint, lookToward, std::move(onComplete));
    GameRegister::Get<QuestWorldStateService>().SaveSpawnState(whoTook_, quest->id, lookAtPoint, lookToward);
}

void CharacterBehaviour::PerformCharacterAction(const std::string& animationName, float delay, Action onComplete) {
    TakeOver(performingAction_);
    ResetMovementAndAnimation();
    const Action act{this, [this, animationName, onComplete] {
                         if (animation_->TrySetContinuousReaction(animationName, movement_.Speed(), onComplete)) return;
                         performingAction_ = false;
                         onComplete();
                     }};
    delay > 0 ? Wait::ForSeconds(delay, act) : act();
}

void CharacterBehaviour::PerformCharacterActionBegin(const std::string& animationName, float delay) {
    TakeOver(actionBegun_);
    ResetMovementAndAnimation();
    const Action act{this, [this, animationName] { animation_->SetReaction(animationName, movement_.Speed(), false); }};
    delay > 0 ? Wait::ForSeconds(delay, act) : act();
}

void CharacterBehaviour::PerformCharacterActionEnd() {
    ResetMovementAndAnimation();
    actionBegun_ = false;
}

std::optional<bool> CharacterBehaviour::CheckExistAnimation(std::string_view animationName) const {
    for (const CharacterAnimation& animation : animation_->GetAvailableAnimations())
        if (animation.animationName == animationName) return animation.isLooping;
    return std::nullopt;
}

}  // namespace hearth
