#pragma once

#include "engine/record/Record.h"
#include "location/walking/AbstractNavigation.h"
#include "location/walking/NavGridAgent.h"

namespace hearth {

// Walks by the NavGridAgent of the same object.
class NavGridNavigation final : public AbstractNavigation {
    BOOST_DESCRIBE_CLASS(NavGridNavigation, (AbstractNavigation), (), (), ())

public:
    Vector3 CurrentPosition() const override { return agent_->CurrentPosition(); }

    bool SetTargetPoint(Vector3 point) override;
    bool CanReachPoint(Vector3 point) const override { return agent_->PathExistsTo(point); }
    bool IsNearTarget() const override;
    void ClearTarget() override;
    // On the surface on which it stands. Beyond that nothing is in the way.
    NavRaycastHit GetRaycastHit(Vector3 point) const override;

    bool InstantRelocateTo(Vector3 point) override;

    // On a surface it creeps on instead of standing. Afterwards it has the speed with which it was made.
    void SetPaused(bool isPaused) override;

protected:
    void OnBuilt() override;
    void UpdateTargetMovement() override;
    void UpdateDirectedMovement() override;
    void OnStartedMoving() override;

private:
    Ref<NavGridAgent> agent_;
    float savedSpeed_ = 0;
};

}  // namespace hearth
