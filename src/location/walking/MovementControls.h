#pragma once

#include "engine/base/Ref.h"
#include "location/walking/AbstractNavigation.h"

namespace hearth {

// The one whom the player leads: it says whether it may be led now, and hears when it is sent somewhere.
class IMovementNotifier {
public:
    virtual bool IsActive() const = 0;
    virtual void NotifyAboutMove() = 0;

protected:
    ~IMovementNotifier() = default;
};

// What a pointer or a stick tells somebody to do.
class IMovementControls {
public:
    virtual ~IMovementControls() = default;
    virtual void MoveInDirection(float x, float y) = 0;
    virtual void MoveTo(Vector3 point) = 0;
    virtual void Stop() = 0;
};

class NavigationMovementControls final : public IMovementControls {
public:
    bool IsEnabled = true;

    NavigationMovementControls(Ref<IMovementNotifier> notifier, Ref<AbstractNavigation> navigation)
        : notifier_(notifier), navigation_(navigation) {}

    void MoveInDirection(float x, float y) override {
        if (MayMove()) navigation_->SetDirection({x, y});
    }
    // Where it is going already it isn't sent again.
    void MoveTo(Vector3 point) override {
        if (!MayMove() || navigation_->TargetPoint() == point) return;
        if (navigation_->SetTargetPoint(point)) notifier_->NotifyAboutMove();
    }
    void Stop() override {
        if (MayMove()) navigation_->ClearTarget();
    }

private:
    bool MayMove() const { return IsEnabled && notifier_->IsActive(); }

    Ref<IMovementNotifier> notifier_;
    Ref<AbstractNavigation> navigation_;
};

}  // namespace hearth
