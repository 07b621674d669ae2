#pragma once

#include <optional>

#include "engine/base/Event.h"
#include "engine/base/Vector.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "location/walking/NavRaycastHit.h"

namespace hearth {

// How somebody is made to walk: to a point, or on in a direction until told otherwise. How the way is found and gone is
// up to the class behind it.
class AbstractNavigation : public Component {
    BOOST_DESCRIBE_CLASS(AbstractNavigation, (Component), (), (), ())

public:
    static constexpr float NearTargetSqrDistance = 0.16f;  // so close it counts as reached

    Event<> StartedMoving;

    virtual Vector3 CurrentPosition() const = 0;
    // For those who animate or wait for the walker.
    float CurrentSpeedValue() const { return currentSpeedValue_; }
    // Where it is going, if it walks in a direction or to a target.
    std::optional<Vector3> Direction() const { return direction_; }
    std::optional<Vector3> TargetPoint() const { return targetPoint_; }

    // False when there is no way. A point that is near counts as reached: then nothing begins.
    virtual bool SetTargetPoint(Vector3 point) = 0;
    virtual bool CanReachPoint(Vector3 point) const = 0;
    virtual bool IsNearTarget() const = 0;
    virtual void ClearTarget();
    // Without any way around what stands there.
    virtual NavRaycastHit GetRaycastHit(Vector3 point) const = 0;

    void SetDirection(Vector3 direction);
    void StopDirectedMovement() { direction_.reset(); }

    // At once, without walking. False when it cannot move now.
    virtual bool InstantRelocateTo(Vector3 point) = 0;
    virtual bool InstantMoveBy(Vector3 delta) { return InstantRelocateTo(CurrentPosition() + delta); }

    virtual void SetPaused(bool isPaused) { isPaused_ = isPaused; }

protected:
    void OnFrame() override;

    virtual void UpdateTargetMovement() = 0;
    virtual void UpdateDirectedMovement() = 0;
    virtual void OnStartedMoving() { StartedMoving.Raise(); }

    std::optional<Vector3> targetPoint_, direction_;
    float currentSpeedValue_ = 0;

private:
    bool isPaused_ = false;
};

}  // namespace hearth
