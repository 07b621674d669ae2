/*
 * Turns presses on the ground into MoveTo and Stop calls on the controls given to Init. OnFrame
 * remembers where a press began and whether it became a drag; on release, HandleRelease decides
 * whether it was a tap. With holdToMove_ the target is sent anew in every frame while the pointer
 * is down.
 */
#include "location/walking/PointerControls.h"

#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Input.h"
#include "engine/ui/Pointers.h"
#include "engine/world/IsoWorld.h"
#include "engine/world/WorldCamera.h"

namespace hearth {

HEARTHFOLD_COMPONENT(PointerControls);

void PointerControls::OnFrame() {
    if (!controls_) return;
    const Input& input = Input::Get();
    if (input.WasPointerPressed()) {
        startedOverUi_ = IsPointerOverUi();
        pressPlace_ = input.PointerPlace();
        wasDragged_ = false;
    }
    // Once set it stays until the next press, even if the pointer comes back. It is brought up to
    // date before the release is handled, so the last movement counts too.
    wasDragged_ |= (input.PointerPlace() - pressPlace_).Length() > Pointers::DragBeginsAt;
    // Another finger may have spread the view while this one rested.
    if (const Ref<WorldCamera> camera = Object().GetAbove<WorldCamera>()) wasDragged_ |= camera->WasDragged();
    if (input.WasPointerReleased())
        HandleRelease();
    else if (input.IsPointerDown() && holdToMove_ && !startedOverUi_)
        MoveToPointer();
}

void PointerControls::HandleRelease() {
    // Reads the flag and clears it in one go. A press that began over the interface neither sends
    // nor stops anybody.
    if (std::exchange(startedOverUi_, false)) return;
    if (holdToMove_)
        controls_->Stop();
    else if (!wasDragged_)
        MoveToPointer();
}

void PointerControls::MoveToPointer() {
    // Asked again here, since a press that began on the ground may have slid onto the interface.
    if (IsPointerOverUi()) return;
    if (const std::optional<Vector3> point = TryGetGroundPoint()) controls_->MoveTo(*point);
}

bool PointerControls::IsPointerOverUi() const {
    return Pointers::Get().IsOverInterface();
}

std::optional<Vector3> PointerControls::TryGetGroundPoint() {
    return ground_ ? PointOn(*ground_) : std::nullopt;
}

std::optional<Vector3> PointerControls::PointOn(const IsoBox& ground) {
    const Box3 bounds = ground.Bounds();
    const Ref<IsoWorld> world = ground.Object().GetAbove<IsoWorld>();
    // The pointer is taken to the height of the box's floor, not its top; a place outside the box
    // gives none.
    const Vector3 point = world->PlaceAt(Input::Get().PointerPlace(), bounds.min.z);
    return bounds.Contains(point) ? std::optional(point) : std::nullopt;
}

}  // namespace hearth
