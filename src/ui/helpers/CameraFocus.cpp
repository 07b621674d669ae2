/*
 * Moves, zooms and shakes the view of the home. Moves and shakes are tweens on the transform that
 * the camera follows, while zooms go to the camera itself. The size a scene asked for is kept
 * apart from the size fitted to the screen, so that it can be fitted anew after a resize.
 * SetCamera has to come before anything that moves, measures or zooms.
 */
#include "ui/helpers/CameraFocus.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/VibrationBridge.h"
#include "core/Wait.h"
#include "engine/draw/Screen.h"
#include "engine/scene/TransformTweens.h"
#include "engine/world/IsoWorld.h"
#include "engine/world/WorldCamera.h"
#include "ui/helpers/CameraMovementTracker.h"

namespace hearth {

namespace {

// Scenes are made for phones of 9 by 16. A longer one shows as much from left to right, as far as the world reaches; on
// a wide screen, which has room to spare there, things would be small, unless the whole house is to be seen.
float FitToScreen(float size, const WorldCamera& camera) {
    // On a screen of 1080 by 2400 a size of 400 becomes 500, unless the world ends sooner; it
    // never gets smaller than asked. On a wide screen 400 becomes 300, 300 stops at 250, and 200
    // stays, as it is nearer already.
    constexpr float WholeHouse = 600, Nearest = 250, Nearer = 0.75f;
    const Vector2 screen = Screen::Get().Size();
    if (screen.x <= screen.y)
        return std::max(size, std::min(size * screen.y / screen.x * 9 / 16, camera.BoundsHalfHeight()));
    return size >= WholeHouse ? size : std::clamp(Nearest, size * Nearer, size);
}

}  // namespace

void CameraFocus::SetCamera(const Ref<WorldCamera>& camera) {
    camera_ = camera;
    target_ = camera->Target();
    Screen::Get().Resized.AddOnce(this, &CameraFocus::OnResized);  // after the camera: what a scene wants goes first
}

void CameraFocus::OnResized() {
    if (!camera_) return;
    // The size to go back to may show more than the resized screen allows, so it is cut to the
    // farthest the camera can go.
    if (zoomBefore_) zoomBefore_ = std::min(*zoomBefore_, camera_->Farthest());
    // Fitted from the size first asked for, not from the present one, or each resize would stretch
    // the last result further.
    if (wanted_) camera_->ZoomTo(FitToScreen(*wanted_, *camera_), 0);
}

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
            // Looked up at each update, so that a drag begun halfway stops the move at once.
            const Ref<CameraMovementTracker> tracker = target->Object().Get<CameraMovementTracker>();
            if (tracker && tracker->IsDragging) Tweens::Get().Stop(*target);
        })
        .Start();
    return true;
}

bool CameraFocus::FocusOnIso(Vector3 place, const IsoWorld& world, double duration) {
    return FocusOn(world.ToScene(place), duration);
}

float CameraFocus::DistanceSquaredIso(Vector3 place, const IsoWorld& world) const {
    return DistanceSquared(world.ToScene(place));
}

Routine CameraFocus::ZoomTo(float size, double seconds) {
    constexpr float UsualSize = 800;
    wanted_ = size == 0 ? std::nullopt : std::optional(size);
    if (size == 0) {
        size = std::exchange(zoomBefore_, std::nullopt).value_or(UsualSize);
    } else {
        // Only the first zoom remembers where it came from: from 800 to 400, then to 300, a 0
        // leads back to 800, not to 400. That size was already on the screen, so it is not fitted
        // again.
        if (!zoomBefore_) zoomBefore_ = camera_->HalfHeight();
        size = FitToScreen(size, *camera_);
    }
    camera_->ZoomTo(size, seconds);
    co_await Seconds(seconds);
}

void CameraFocus::StartEarthquake(bool vibrate) {
    earthquake_.Stop();
    // The old shake ends too, so that the new routine finds none running and begins its own.
    shake_.Stop();
    earthquake_ = CoroutineManager::Start(Earthquake(vibrate));
}

void CameraFocus::StopEarthquake() {
    Tweens::Get().Complete(*target_, false);
    earthquake_.Stop();
}

Routine CameraFocus::Earthquake(bool vibrate) {
    while (true) {
        // The loop wakes twice a second, but a new shake starts only when the last has ended; the
        // vibration is repeated each time.
        if (!shake_.IsRunning())
            shake_ = ShakePosition(*target_, {140, 70, 1}, 10, 25).With(EaseKind::InBounce).Start();
        if (vibrate) VibrationBridge::Vibrate();
        co_await Seconds(0.5);
    }
}

}  // namespace hearth
