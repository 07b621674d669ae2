/*
 * Plays one reaction at a time by writing the animator's `State`, and each begins from the main
 * state. Both kinds of request go through EnterState into pending_; OnMainStateEnter moves them to
 * begun_, writes the parameter and starts the timer of looping ones. OnFrame notices that a
 * continuous reaction is over and calls back. Dependent animators get the same numbers. OnBuilt
 * must have found the animator before anything is asked for.
 */
#include "location/people/CharacterAnimationController.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "engine/record/Enum.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

HEARTHFOLD_COMPONENT(CharacterAnimationController);
IMPLEMENT_RECORD(CharacterAnimation)
IMPLEMENT_RECORD(ItemVisible)
IMPLEMENT_RECORD(MoveMarker)
IMPLEMENT_RECORD(MarkerSettings)
IMPLEMENT_RECORD(AnimationSettings)

void CharacterAnimationController::OnBuilt() {
    animator_ = Object().GetBelow<Animator>(true);
    ResetItems();
}

void CharacterAnimationController::Init(CharacterId characterId) {
    // Used for the log messages only.
    characterId_ = characterId;
}

std::vector<CharacterAnimation> CharacterAnimationController::GetAvailableAnimations() const {
    std::vector<CharacterAnimation> used;
    for (const CharacterAnimation& animation : availableCharacterAnimations_)
        if (animation.isUsed) used.push_back(animation);
    return used;
}

void CharacterAnimationController::ResetItems() {
    for (const ItemVisible& each : defaultSettings_)
        if (each.item) each.item->SetActive(each.visible);
}

bool CharacterAnimationController::LetsWalk(std::string_view animationName) const {
    return std::ranges::any_of(settings_, [&](const AnimationSettings& animation) {
        return animation.state == animationName &&
               std::ranges::any_of(animation.markersSettings, [](const MarkerSettings& marker) {
                   // Both flags are needed: a marker that tells nothing does not count, even if it
                   // is set to start moving.
                   return marker.moveMarker.notIgnoreMove && marker.moveMarker.startMoving;
               });
    });
}

const CharacterAnimation* CharacterAnimationController::Find(std::string_view animationName) const {
    // The first of that name wins. The answer points into the list, so it holds only while the
    // list stays as it is.
    for (const CharacterAnimation& animation : availableCharacterAnimations_)
        if (animation.animationName == animationName) return &animation;
    LogError(Format("Character = {0}, animation = {1} not found!", EnumName(characterId_), animationName));
    return nullptr;
}

void CharacterAnimationController::SetReaction(std::string_view animationName, float speed, bool shortAutoStop) {
    if (const CharacterAnimation* animation = Find(animationName))
        SetReaction(animation->stateValue, speed, shortAutoStop);
}

void CharacterAnimationController::SetReaction(int state, float speed, bool shortAutoStop) {
    // The speed is taken over even when the reaction is then refused.
    animator_->SetNumber("Speed", speed);
    if (continuousCallback_) {
        LogWarning(Format("Character {0}, animation state ={1} continuous", EnumName(characterId_), continuousState_));
        return;
    }
    // StopAfter compares only the state's number, so an old timer would cut short the same
    // reaction when it is asked for again.
    autoStop_.Stop();
    if (state == 0) {
        // Forgotten, so that another entry into the main state within this frame does not write
        // the old state again.
        begun_ = {};
        return animator_->SetNumber("State", 0);
    }
    for (const CharacterAnimation& animation : availableCharacterAnimations_) {
        if (animation.stateValue != state) continue;
        // By default a looping one gets 10 seconds or 50, any other none. A state that no
        // animation has ends the loop without a new reaction.
        const float autoStop = shortAutoStop ? defaultDurationOfLoopingAnimation_ : longLoopDuration_;
        return EnterState({state, animation.isLooping ? autoStop : 0});
    }
}

Routine CharacterAnimationController::StopAfter(Reaction reaction) {
    co_await Seconds(reaction.autoStop);
    // If another state has taken its place meanwhile, there is nothing left to end.
    if (GetState() == reaction.state) ResetAnimation();
}

bool CharacterAnimationController::TrySetContinuousReaction(std::string_view animationName, float speed,
                                                            Action onComplete) {
    const CharacterAnimation* animation = Find(animationName);
    if (animation) SetContinuousReaction(animation->stateValue, speed, std::move(onComplete));
    return animation;
}

void CharacterAnimationController::SetContinuousReaction(int state, float speed, Action onComplete) {
    animator_->SetNumber("Speed", speed);
    // Unlike a plain reaction, a continuous one pushes out the one before, whose waiter is told at
    // once. The member is emptied first, so that this callback cannot be called a second time.
    if (const Action callback = std::exchange(continuousCallback_, nullptr)) {
        LogWarning(Format("Character {0}, callback is overwritten!", EnumName(characterId_)));
        callback();
    }
    autoStop_.Stop();
    continuousState_ = state;
    continuousCallback_ = std::move(onComplete);
    // No time is given, so even a looping animation goes on here until somebody ends it.
    EnterState({state});
}

void CharacterAnimationController::EnterState(Reaction reaction) {
    // Stored first, because OnMainStateEnter takes it from here. Whoever already stands in the
    // main state will not enter it again, so that is done by hand.
    pending_ = reaction;
    if (IsInMainState())
        OnMainStateEnter();
    else
        animator_->Play(MainState, animator_->LengthOf(MainState) * 0.1f);
}

void CharacterAnimationController::ResetOnBase() {
    if (!IsInMainState()) animator_->Play(MainState);
}

void CharacterAnimationController::OnMainStateEnter() {
    // When several have asked for the main state, it begins several times in one frame, and each time ends what the
    // time before began.
    const int frame = Clock::Get().Frame();
    // Say state 5 begins in frame 100. A second entry in frame 100 finds nothing pending and keeps
    // 5, so it is written again. An entry in frame 130 finds nothing either, but clears begun_,
    // since the reaction has led back.
    if (pending_.state != 0 || begunInFrame_ != frame) begun_ = std::exchange(pending_, {});
    begunInFrame_ = frame;
    if (begun_.state != 0) animator_->SetNumber("State", static_cast<float>(begun_.state));
    // Sent even when it is 0, which brings the dependent animators to rest together with this one.
    SetDependents("State", begun_.state);
    // The time counts from the beginning of the reaction, not from the request, which may have
    // waited.
    if (begun_.autoStop > 0) autoStop_ = StartRoutine(StopAfter(begun_));
}

void CharacterAnimationController::OnFrame() {
    // While it is pending, `State` does not have its value yet, and that must not be taken for the
    // end.
    const bool hasEnded = pending_.state == 0 && GetState() != continuousState_;
    // Emptied before the call, so that the callback can ask for a new continuous reaction and that
    // one stays.
    if (continuousCallback_ && hasEnded) std::exchange(continuousCallback_, nullptr)();
}

void CharacterAnimationController::ResetAnimation() {
    // One that still waits for the main state, or that has just led back there, is not in the way.
    if (continuousCallback_ && GetState() == continuousState_) {
        LogWarning(Format("Character {0}, animation state ={1} continuous, get state {2}", EnumName(characterId_),
                          continuousState_, GetState()));
        return;
    }
    // Otherwise the timer could later end a new reaction with the same state.
    autoStop_.Stop();
    animator_->SetNumber("State", 0);
    SetDependents("State", 0);
}

void CharacterAnimationController::IncSubState() {
    // The count is kept in the animator itself, so this goes on from whatever value stands there:
    // 2 becomes 3, here and in the dependent ones.
    const int next = static_cast<int>(animator_->Number("SubState")) + 1;
    animator_->SetNumber("SubState", static_cast<float>(next));
    SetDependents("SubState", next);
}

void CharacterAnimationController::SetDependents(const char* parameter, int value) {
    // Empty places in the list are passed over.
    for (const Ref<Animator>& animator : dependentAnimators_)
        if (animator) animator->SetNumber(parameter, static_cast<float>(value));
}

void CharacterAnimationController::Turn() {
    // The opposite trigger is taken back first, so that the two are not set together; TurnEnd does
    // the same the other way round.
    animator_->ResetTrigger("TurnEnd");
    animator_->SetTrigger("Turn");
}

void CharacterAnimationController::TurnEnd() {
    animator_->ResetTrigger("Turn");
    animator_->SetTrigger("TurnEnd");
}

}  // namespace hearth
