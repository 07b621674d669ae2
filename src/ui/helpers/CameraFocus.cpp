#include "ui/helpers/CameraFocus.h"

#include <cmath>

#include "core/VibrationBridge.h"
#include "core/Wait.h"
#include "engine/base/Log.h"
#include "engine/scene/TransformTweens.h"
#include "ui/helpers/CameraMovementTracker.h"

namespace hearth {

bool CameraFocus::IsNear(Vector3 a, Vector3 b) {
    return std::abs(a.x - b.x) <= 1 && std::abs(a.y - b.y) <= 1;
}

bool CameraFocus::IsFarFrom(const SceneObject& object) const {
    return !IsNear(target_->Position(), object.GetTransform().Position());
}

float CameraFocus::DistanceSquared(Vector3 position) const {
    return (target_->Position() - position).Flat().SquaredLength();
}

bool CameraFocus::FocusOn(Vector3 position, double duration) {
    if (IsNear(target_->Position(), position)) return false;
    MoveTo(*target_, position, duration)
        .OnUpdate([target = target_] {
            const Ref<CameraMovementTracker> tracker = target->Object().Get<CameraMovementTracker>();
            if (tracker && tracker->IsDragging) Tweens::Get().Stop(*target);
        })
        .Start();
    return true;
}

Routine CameraFocus::ZoomTo(float, double seconds) {
    NotYet("the zoom of the home's camera");
    co_await Seconds(seconds);
}

void CameraFocus::StartEarthquake(bool vibrate) {
    earthquake_.Stop();
    shake_.Stop();
    earthquake_ = CoroutineManager::Start(Earthquake(vibrate));
}

void CameraFocus::StopEarthquake() {
    Tweens::Get().Complete(*target_, false);
    earthquake_.Stop();
}

Routine CameraFocus::Earthquake(bool vibrate) {
    while (true) {
        if (!shake_.IsRunning())
            shake_ = ShakePosition(*target_, {140, 70, 1}, 10, 25).With(EaseKind::InBounce).Start();
        if (vibrate) VibrationBridge::Vibrate();
        co_await Seconds(0.5);
    }
}

}  // namespace hearth
