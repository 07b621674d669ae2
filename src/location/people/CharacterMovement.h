#pragma once

#include "location/people/FadeController.h"
#include "location/walking/AbstractNavigation.h"
#include "location/walking/NavGridAgent.h"

namespace hearth {

// Gets somebody to a point of the home: on foot; on foot with a jump behind a short fade, when the way is long; or by
// that fade alone, when there is no way.
class CharacterMovement {
public:
    void Init(const SceneObject& character);
    void Update();  // every frame

    Vector3 Place() const { return agent_->CurrentPosition(); }
    float Speed() const { return navigation_->CurrentSpeedValue(); }
    void SetSpeed(float speed) { agent_->SetSpeed(speed); }
    float WalkSpeed() const { return walkSpeed_; }

    // A way longer than `budget` is a long one. At its end comes `turn`, while nobody sees it if possible, then
    // `onArrived`; also when they are led elsewhere meanwhile, but for another GoTo or WalkTo: only the last one's
    // counts.
    void GoTo(Vector3 point, float budget, Action turn, Action onArrived);
    // False when there is no way.
    bool WalkTo(Vector3 point, Action onArrived);
    // Only so much of the way is left.
    void ShortenPath(float distance);
    void PutAt(Vector3 point);
    void Stop() { navigation_->ClearTarget(); }

    bool IsWalkingTo(const std::optional<Vector3>& target) const {
        return target && target == navigation_->TargetPoint() && agent_->IsDestinationSet();
    }

private:
    Routine JumpAhead();
    Routine Teleport(Vector3 point, Action turn);

    Ref<AbstractNavigation> navigation_;
    Ref<NavGridAgent> agent_;
    Ref<FadeController> fade_;
    float walkSpeed_ = 0;
    std::optional<Vector3> target_;
    bool awaitsArrival_ = false;
    Action onArrived_;
};

}  // namespace hearth
