#pragma once

#include "data/resources/QuestResource.h"
#include "engine/base/Range.h"
#include "location/behaviour/BehaviourNode.h"
#include "location/people/CharacterAnimationController.h"
#include "location/people/CharacterMovement.h"
#include "location/people/IsoAnimationController.h"
#include "location/people/Placement.h"
#include "location/scene/WaypointsController.h"

namespace hearth {

// Somebody who lives in the home. Left alone they lead a life of their own, a tree of things to do: DailyLife.cpp.
// Quests and scenes take them over for a while, and their life goes on some seconds after the last one has let go.
//
// Points are places of the home's world; a look toward something is a direction as we see the ground, (x, 0, z).
class CharacterBehaviour : public Component, public IMarkerMovable {
    BOOST_DESCRIBE_CLASS(CharacterBehaviour, (Component), (turnOnBehaviorTree), (),
                         (whoTook_, allowedSurfaces_, delayAfterEndOfInterrupt_, delayAfterEndAction_, runSpeed_))

public:
    using Quest = Shared<QuestResource>;
    using Look = std::optional<Vector3>;

    bool turnOnBehaviorTree = true;  // else they do nothing of their own accord

    CharacterId WhoTook() const { return whoTook_; }
    const AbstractNavigation& Navigation() const { return *navigation_; }
    void Init(Ref<WaypointsController> waypoints) { waypoints_ = waypoints; }

    // Puts them where they stood last, or where the story wants them, and lets them live.
    void Activate();
    // The same for a scene: they come in from a point. `onPlaced` is called in any case.
    void Activate(int questId, Action onPlaced, const CharacterPlacementParams& params);
    void Deactivate();
    bool IsActivated() const { return context_.IsActive; }
    // Not away, though the board may hide the whole home.
    bool IsThere() const { return Object().IsSelfActive(); }
    // What they are doing of their own accord; none while they are away.
    const BehaviourNode::Ptr& GetRoot() const { return root_; }

    void HideBeforeActivate() { fade_->SetAlpha(0); }
    void SetDefaultAlpha() { fade_->FadeTo(1); }
    // While a scene is played without them.
    virtual void SuspendAndHide() {}
    virtual void ResumeAndShow() {}
    // For things that are inhabitants, as the hive is.
    void PutOnScene(const ItemPlacementParams& params);
    void RemoveFromScene() { Object().SetActive(false); }

    // To some free point of the open rooms. False when there is none, or no way.
    bool Move();
    bool IsWalkingTo(const std::optional<Vector3>& target) const { return movement_.IsWalkingTo(target); }
    bool IsWalkingAllowed() const;
    void MoveOrTeleportToPoint(Vector3 point, Look direction, Action onArrived, bool resetAnimation);
    void SwitchToRunning() { movement_.SetSpeed(runSpeed_); }
    void SwitchToWalking() { movement_.SetSpeed(movement_.WalkSpeed()); }
    // They may walk as soon as the animation says so; at once without such an animation.
    void StartMovingAction(std::string_view animationName, Action onStarted, Action onEnded);

    // The markers of an animation call these.
    void StartMoving(float speed) override;
    void StopMoving() override;
    void InvertDirection() override { turning_->InverseDirection = true; }

    // A scene takes them over until all scenes of the quest are over. Without a quest nobody calls back.
    void OnPrepareForScreenplay(const Quest& quest, Look lookAtPoint, Look lookToward, Action onComplete);
    void OnNarrativeSequenceFinished() { preparedForScreenplay_ = false; }
    // `onComplete` is called when the reaction is over, or at once when there is no such one. They stay taken over
    // until the scene cancels that.
    void PerformCharacterAction(const std::string& animationName, float delay, Action onComplete);
    void CancelInterruptDueCharacterAction() { performingAction_ = false; }
    // One that goes on until its end is asked for.
    void PerformCharacterActionBegin(const std::string& animationName, float delay);
    void PerformCharacterActionEnd();
    void PerformCharacterHide(const CharacterPlacementParams& params);
    void SetLookAtFromScreenplay(Look point);
    void SetLookTowardFromScreenplay(Look direction);
    // None when they can't do that; else whether it goes on until it is ended.
    std::optional<bool> CheckExistAnimation(std::string_view animationName) const;
    bool CanWalkDuring(std::string_view animationName) const { return animation_->LetsWalk(animationName); }
    void IncSubState() { animation_->IncSubState(); }
    void SetStateAnimator(int state) { animation_->SetReaction(state, movement_.Speed(), true); }
    int GetStateAnimator() const { return animation_->GetState(); }
    bool IsWaitSetupSettings() const { return animation_->IsWaitSetupSettings(); }

    // The player deals with a quest.
    virtual void OnMarkerClicked(const Quest& quest) {}
    virtual void OnCompleteClicked(const Quest& quest) {}
    virtual void OnQuestCompletedAndQuestBoxHide(const Quest& quest) {}
    void OnDialogStarted(const Quest& quest, Look lookAtPoint);
    void OnDialogClosed() { inDialog_ = false; }

protected:
    void OnBuilt() override;
    void OnDisabled() override;
    void OnFrame() override;

    virtual BehaviourNode::Ptr BuildTree() = 0;
    virtual bool IsBusy() const { return inDialog_ || preparedForScreenplay_ || performingAction_ || actionBegun_; }
    virtual void Reset() { inDialog_ = false; }
    // Sets the flag, and ends at once what they do by themselves.
    void TakeOver(bool& flag);

    // Pieces of a life.
    BehaviourNode::Ptr Root(BehaviourNode::Ptr first, BehaviourNode::Ptr second) const;
    BehaviourNode::Ptr ToWander() const;
    BehaviourNode::Ptr ToIdle(BehaviourNode::List actions = {}) const;  // besides all that are for any time

    void GoToSpawnPoint(int questId, Look lookAtPoint, Look lookToward, Action onComplete);

    Ref<WaypointsController> waypoints_;
    Ref<AbstractNavigation> navigation_;
    Ref<IsoAnimationController> turning_;
    Ref<CharacterAnimationController> animation_;
    Ref<FadeController> fade_;
    CharacterMovement movement_;

private:
    using Surfaces = WaypointsController::Surfaces;

    void UpdateBehaviour();
    void BeginToLive();
    Routine Leave();
    void ResetMovementAndAnimation();

    std::optional<Vector3> TakePoint(int questId, SpawnPointMode mode, bool skipReachCheck);
    bool TeleportToSpawnPoint(int questId);
    std::optional<Vector3> EntranceOf(const CharacterPlacementParams& params) const;
    // The first of both that is given counts.
    void LookAt(const Look& point, const Look& direction);

    CharacterId whoTook_{};
    Surfaces allowedSurfaces_;             // where they stay, but for a quest's own place; none: everywhere
    float delayAfterEndOfInterrupt_ = 10;  // seconds
    Range delayAfterEndAction_{5, 15};
    float runSpeed_ = 10;

    BehaviourContext context_;
    BehaviourNode::Ptr root_;
    double livesAgainAt_ = 0;
    bool wasBusy_ = false;

    bool inDialog_ = false;
    bool preparedForScreenplay_ = false, performingAction_ = false, actionBegun_ = false;
    int lastAction_ = 0;  // of those that go on: one that was ended meanwhile doesn't begin
    Action onMoveStarted_;
};

}  // namespace hearth
