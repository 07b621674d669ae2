/*
 * Moves an IsoObject to a destination, one step a frame. SetDestination only notes the point; the
 * next OnFrame over a surface asks the GridSurfacesSystem for a method and takes its path. In
 * later frames FollowPath picks the corner and the velocity, and AdvanceAlongPath turns that
 * velocity into a share of the segment. cornerIndex_, progress_ and segmentStart_ describe a place
 * in path_, so RecalculatePath sets all three together with it.
 */
#include "location/walking/NavGridAgent.h"

#include "engine/base/Clock.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "location/walking/GridSurfacesSystem.h"

namespace hearth {

HEARTHFOLD_COMPONENT(NavGridAgent);

namespace {

// Squared: two points that are closer are the same.
constexpr float nothing = 1e-10f;

Ref<NavGridSurface> ResolveSurfaceAt(Vector3 place) {
    const Ref<GridSurfacesSystem> system = GridSurfacesSystem::Instance();
    return system ? system->ResolveSurface(place) : nullptr;
}

}  // namespace

void NavGridAgent::OnBuilt() {
    isoObject_ = Object().Get<IsoObject>();
}

void NavGridAgent::SetDestination(Vector3 point) {
    // Before Stop, which clears isDestinationSet_: HasPath would then be false, and ResetPath
    // could not see that a link is being crossed.
    ResetPath();
    Stop();
    destination_ = point;
    isDestinationSet_ = true;
}

void NavGridAgent::ResetPath() {
    if (HasPath() && ResolveSurfaceAt(segmentStart_) != ResolveSurfaceAt(CurrentCorner()))
        isoObject_->SetCorner(CurrentCorner());
    path_.Clear();
    cornerIndex_ = 0;
    progress_ = 0;
    isDestinationSet_ = false;
}

void NavGridAgent::Stop() {
    isDestinationSet_ = false;
    desiredVelocity_ = {};
}

void NavGridAgent::Warp(Vector3 point) {
    isoObject_->SetCorner(point);
    if (isDestinationSet_ && isOnNavGrid_) RecalculatePath();
}

NavigationMethodPtr NavGridAgent::MethodTo(Vector3 point) const {
    const Ref<GridSurfacesSystem> system = GridSurfacesSystem::Instance();
    return system ? system->GetNavigationMethod(CurrentPosition(), point) : NullNavigationMethod::Get();
}

NavGridPath NavGridAgent::CalculatePath(Vector3 point) const {
    return MethodTo(point)->CalculatePath(CurrentPosition(), point, pathBudget_);
}

bool NavGridAgent::PathExistsTo(Vector3 point) const {
    return MethodTo(point)->PathExists(CurrentPosition(), point, pathBudget_);
}

void NavGridAgent::OnFrame() {
    isOnNavGrid_ = bool(ResolveSurfaceAt(CurrentPosition()));
    if (isDestinationSet_ && isOnNavGrid_) {
        if (path_.HasCorners()) {
            FollowPath();
        } else {
            RecalculatePath();
            // Without a path the destination is dropped, so the search isn't repeated in every
            // frame.
            isDestinationSet_ = path_.HasCorners();
        }
    }
    // This runs even where no surface lies below and FollowPath is left out, so a gap under a link
    // is crossed with the last velocity.
    if (HasPath()) AdvanceAlongPath(Clock::Get().Step());
}

void NavGridAgent::RecalculatePath() {
    path_ = CalculatePath(destination_);
    cornerIndex_ = 0;
    progress_ = 0;
    segmentStart_ = CurrentPosition();
}

void NavGridAgent::FollowPath() {
    if (IsPathFinished()) return Stop();
    if (progress_ >= 1) {
        // The next segment begins at the exact corner, so rounding errors don't add up.
        segmentStart_ = CurrentCorner();
        ++cornerIndex_;
        progress_ = 0;
        isoObject_->SetCorner(segmentStart_);
        if (IsPathFinished()) return;
    }
    const Vector3 way = CurrentCorner() - segmentStart_;
    desiredVelocity_ = way.SquaredLength() > nothing ? way * (speed_ / way.Length()) : Vector3();
}

void NavGridAgent::AdvanceAlongPath(double seconds) {
    const Vector3 way = CurrentCorner() - segmentStart_;
    // A corner on the spot is done at once; its length of about zero must not become the divisor
    // below.
    if (way.SquaredLength() < nothing) {
        progress_ = 1;
    } else {
        if (desiredVelocity_.SquaredLength() < nothing) return;
        // At speed 2, a step of 0.5 seconds on a way of 4 adds 0.5 * 2 / 4 = 0.25.
        progress_ += static_cast<float>(seconds * desiredVelocity_.Length() / way.Length());
    }
    isoObject_->SetCorner(segmentStart_ + way * std::clamp(progress_, 0.0f, 1.0f));
}

}  // namespace hearth
