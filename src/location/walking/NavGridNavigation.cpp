/*
 * Connects the target and direction of AbstractNavigation with the NavGridAgent of the same
 * object. A target is accepted only if the agent finds a path to it, and OnStartedMoving then
 * hands it to the agent, which does the walking. UpdateTargetMovement reads speed and direction
 * back from the agent and ends the walk near the target, while UpdateDirectedMovement pushes the
 * agent itself.
 */
#include "location/walking/NavGridNavigation.h"

#include "engine/base/Clock.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "location/paths/PathUtils.h"
#include "location/walking/GridSurfacesSystem.h"

namespace hearth {

HEARTHFOLD_COMPONENT(NavGridNavigation);

void NavGridNavigation::OnBuilt() {
    agent_ = Object().Get<NavGridAgent>();
    savedSpeed_ = agent_->Speed();
}

bool NavGridNavigation::SetTargetPoint(Vector3 point) {
    if (!CanReachPoint(point)) return false;
    // A point this close counts as reached: the answer is true, but no walk starts.
    if ((point - CurrentPosition()).SquaredLength() <= NearTargetSqrDistance) return true;
    // Set before OnStartedMoving, which reads it to give the agent its destination.
    targetPoint_ = point;
    OnStartedMoving();
    return true;
}

bool NavGridNavigation::IsNearTarget() const {
    // No target counts as near. Heights are left out, so only the distance over the ground
    // decides.
    return !targetPoint_ || IsoPlaneMath::SqrPlaneDistance(*targetPoint_, CurrentPosition()) < NearTargetSqrDistance;
}

void NavGridNavigation::ClearTarget() {
    AbstractNavigation::ClearTarget();
    if (!agent_ || !agent_->IsEnabled()) return;
    // ResetPath comes first because it needs the destination flag that Stop clears.
    agent_->ResetPath();
    agent_->Stop();
}

NavRaycastHit NavGridNavigation::GetRaycastHit(Vector3 point) const {
    const Vector3 from = CurrentPosition();
    const Ref<GridSurfacesSystem> system = GridSurfacesSystem::Instance();
    const Ref<NavGridSurface> surface = system ? system->ResolveSurface(from) : nullptr;
    if (!surface) return {.point = from, .hit = true};

    Grid& grid = surface->GetGrid();
    // The line starts from a walkable cell even if the walker's own is blocked, but the goal may
    // be any cell, so that a blocked target is found as a hit.
    const Cell* last = &surface->AdjustToCell(from.Flat(), false);
    const Cell& goal = surface->AdjustToCell(point.Flat(), true);
    for (const Cell& cell : PathUtils::Line(grid, last->x, last->y, goal.x, goal.y, true)) {
        if (cell == *last) continue;
        if (!cell.walkable || !grid.IsValidMove(*last, cell, surface->AllowedMovement())) {
            // From cell (3, 2) with (4, 2) blocked, the stop is the corner of (3, 2) and the
            // normal is (-1, 0). The two cells differ, so the length is not zero.
            const Vector3 stop = surface->ToIsoPos(*last), back = stop - surface->ToIsoPos(cell);
            return {stop, back / back.Length(), (stop - from).Flat().Length(), true};
        }
        last = &cell;
    }
    return {.point = point, .distance = (point - from).Flat().Length()};
}

bool NavGridNavigation::InstantRelocateTo(Vector3 point) {
    if (!agent_->IsEnabled()) return false;
    agent_->Warp(point);
    return true;
}

void NavGridNavigation::OnStartedMoving() {
    AbstractNavigation::OnStartedMoving();
    if (targetPoint_) agent_->SetDestination(*targetPoint_);
}

void NavGridNavigation::UpdateTargetMovement() {
    if (!agent_->IsEnabled()) return;
    if (IsNearTarget()) return ClearTarget();
    const Vector3 velocity = agent_->Velocity();
    currentSpeedValue_ = velocity.Length();
    direction_ = currentSpeedValue_ > 1e-5f ? velocity / currentSpeedValue_ : Vector3();
}

void NavGridNavigation::UpdateDirectedMovement() {
    agent_->Move(*direction_ * (agent_->Speed() * static_cast<float>(Clock::Get().Step())));
    currentSpeedValue_ = agent_->Speed() * direction_->Length();
}

void NavGridNavigation::SetPaused(bool isPaused) {
    AbstractNavigation::SetPaused(isPaused);
    // A speed of 0.01 is still above the 1e-5 that UpdateTargetMovement needs to get a direction
    // from the velocity; 0 would not be.
    if (agent_->IsOnNavGrid()) agent_->SetSpeed(isPaused ? 0.01f : savedSpeed_);
}

}  // namespace hearth
