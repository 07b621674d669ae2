#pragma once

#include "location/people/CharacterBehaviour.h"
#include "location/walking/MovementControls.h"

namespace hearth {

// Katy, who goes where the player taps.
class PlayerBehaviour final : public CharacterBehaviour, public IMovementNotifier {
    BOOST_DESCRIBE_CLASS(PlayerBehaviour, (CharacterBehaviour), (), (), ())

public:
    bool IsActive() const override { return IsActiveAndEnabled(); }
    void NotifyAboutMove() override;

    // She walks to its marker and stays there until the quest's window closes.
    void OnMarkerClicked(const Quest& quest) override;
    void OnCompleteClicked(const Quest& quest) override;
    void OnQuestCompletedAndQuestBoxHide(const Quest& quest) override;

protected:
    void OnFrame() override;
    void OnDisabled() override;

    BehaviourNode::Ptr BuildTree() override;
    bool IsBusy() const override;
    void Reset() override;

private:
    bool TurnToCamera();  // a little; true when she looks out of the picture

    std::optional<Vector3> tappedPoint_;  // where the player has sent her, until she is there
    bool playingQuestCompleted_ = false, walkingToMarker_ = false;
};

}  // namespace hearth
