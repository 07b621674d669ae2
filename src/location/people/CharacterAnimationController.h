#pragma once

#include "data/resources/CharacterWalkingRange.h"
#include "engine/animation/Animator.h"
#include "location/people/CharacterAnimation.h"

namespace hearth {

// Lets somebody of the home do what they can do. Every reaction begins in the animator's main state, in which they
// stand and walk, and leads back there: one that is asked for during another waits until that one has made way.
//
// A continuous reaction is one whose end somebody awaits. While it plays, other reactions are refused.
class CharacterAnimationController final : public Component, public IAnimationSettingsSource {
    BOOST_DESCRIBE_CLASS(CharacterAnimationController, (Component), (Turn, TurnEnd), (),
                         (availableCharacterAnimations_, settings_, defaultSettings_, dependentAnimators_,
                          defaultDurationOfLoopingAnimation_, longLoopDuration_))

public:
    static constexpr const char* MainState = "Moving";

    void Init(CharacterId characterId);

    int GetState() const { return static_cast<int>(animator_->Number("State")); }
    // A reaction waits for the main state.
    bool IsWaitSetupSettings() const { return pending_.state != 0; }

    const std::vector<AnimationSettings>& GetAnimationSettings() const override { return settings_; }
    const std::vector<CharacterAnimation>& AllAnimations() const { return availableCharacterAnimations_; }
    std::vector<CharacterAnimation> GetAvailableAnimations() const;  // those that are used
    void ResetItems() override;
    // One of its markers lets them set off.
    bool LetsWalk(std::string_view animationName) const;

    // A looping one ends by itself, after a short while or after a long one. 0 ends what plays.
    void SetReaction(int state, float speed, bool shortAutoStop);
    void SetReaction(std::string_view animationName, float speed, bool shortAutoStop);
    void SetContinuousReaction(int state, float speed, Action onComplete);
    // False when there is no such one: then nobody calls back.
    bool TrySetContinuousReaction(std::string_view animationName, float speed, Action onComplete);
    // Back to the main state, but for a continuous reaction.
    void ResetAnimation();
    // The same at once, whatever plays.
    void ResetOnBase();

    // Leads on within a reaction.
    void IncSubState();
    void Turn();
    void TurnEnd();

    // Told by the animator's StateObserver: now what waits can begin.
    void OnMainStateEnter();

protected:
    void OnBuilt() override;
    void OnFrame() override;

private:
    struct Reaction {
        int state = 0;
        float autoStop = 0;  // it is ended after so many seconds; 0: it ends by itself
    };

    bool IsInMainState() const { return animator_->State() == MainState && !animator_->IsPassing(); }
    const CharacterAnimation* Find(std::string_view animationName) const;
    void EnterState(Reaction reaction);
    void SetDependents(const char* parameter, int value);
    Routine StopAfter(Reaction reaction);

    std::vector<CharacterAnimation> availableCharacterAnimations_;
    std::vector<AnimationSettings> settings_;
    std::vector<ItemVisible> defaultSettings_;  // at rest
    std::vector<Ref<Animator>> dependentAnimators_;
    float defaultDurationOfLoopingAnimation_ = 10, longLoopDuration_ = 50;

    CharacterId characterId_{};
    Ref<Animator> animator_;
    Action continuousCallback_;  // none: nobody awaits an end
    int continuousState_ = 0;
    Reaction pending_;  // begins with the main state
    Reaction begun_;    // the last one that did, and when
    int begunInFrame_ = -1;
    RoutineHandle autoStop_;
};

}  // namespace hearth
