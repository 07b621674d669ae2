/*
 * Leads a character to a point through the navigation and the agent, and hides jumps behind the
 * fade. GoTo chooses between turning on the spot, walking, walking with a jump ahead, and being
 * put there. Walks share target_, awaitsArrival_ and onArrived_: WalkTo sets them, and Update ends
 * the wait once that target is no longer walked to. A teleport reports through the fade instead.
 */
#include "location/people/CharacterMovement.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/scene/SceneObject.h"
#include "location/scene/IsoPositionResolver.h"
#include "location/walking/GridSurfacesSystem.h"

namespace hearth {

namespace {

constexpr float LeftAfterJump = 2;

// The place on the way at which so much of it is left; its beginning when it is shorter.
Vector3 PlaceBeforeEnd(const std::vector<Vector3>& corners, float distance) {
    // Goes back from the last corner, so there must be at least one. With corners at 0, 5 and 8 on
    // a line and a distance of 4, the last step takes 3, and the 1 that remains gives the place at
    // 4.
    for (std::size_t i = corners.size() - 1; i > 0; --i) {
        const Vector3 step = corners[i - 1] - corners[i];
        if (distance < step.Length()) return corners[i] + step * (distance / step.Length());
        distance -= step.Length();
    }
    return corners.front();
}

}  // namespace

void CharacterMovement::Init(const SceneObject& character) {
    navigation_ = character.Get<AbstractNavigation>();
    agent_ = character.Get<NavGridAgent>();
    fade_ = character.Get<FadeController>();
    walkSpeed_ = agent_->Speed();
}

void CharacterMovement::Update() {
    if (!awaitsArrival_ || IsWalkingTo(target_)) return;
    // Cleared before the call, since the callback may begin the next walk and set both anew.
    awaitsArrival_ = false;
    std::exchange(onArrived_, nullptr)();
}

void CharacterMovement::GoTo(Vector3 point, float budget, Action turn, Action onArrived) {
    const auto arrive = [turn, onArrived] {
        turn();
        onArrived();
    };
    if ((point - Place()).SquaredLength() <= AbstractNavigation::NearTargetSqrDistance) {
        fade_->FadeTo(1);
        return arrive();
    }
    const Ref<GridSurfacesSystem> surfaces = GridSurfacesSystem::Instance();
    const bool isNear = surfaces && surfaces->GetNavigationMethod(Place(), point)->PathExists(Place(), point, budget);
    if (agent_->Speed() <= 0 || !WalkTo(point, arrive))
        fade_->Run(Teleport(point, turn), onArrived);
    else if (isNear)
        fade_->FadeTo(1);
    else
        fade_->Run(JumpAhead());
}

bool CharacterMovement::WalkTo(Vector3 point, Action onArrived) {
    if (!navigation_->SetTargetPoint(point)) return false;
    // Read back from the navigation, because IsWalkingTo compares it for equality with what the
    // navigation answers later.
    target_ = navigation_->TargetPoint();
    onArrived_ = std::move(onArrived);
    awaitsArrival_ = true;
    return true;
}

Routine CharacterMovement::JumpAhead() {
    co_await Seconds(0.25);
    co_await fade_->Fade(0);
    ShortenPath(LeftAfterJump);
    co_await fade_->Fade(1);
}

Routine CharacterMovement::Teleport(Vector3 point, Action turn) {
    co_await fade_->Fade(0);
    PutAt(point);
    turn();
    co_await fade_->Fade(1);
}

void CharacterMovement::PutAt(Vector3 point) {
    navigation_->ClearTarget();
    agent_->Warp(point);
}

void CharacterMovement::ShortenPath(float distance) {
    const std::optional<Vector3> target = navigation_->TargetPoint();
    if (!target)
        return LogWarning(Format("ShortenPath: {0}, Navigation.TargetPoint is null.", agent_->Object().Name()));
    const NavGridPath path = agent_->CalculatePath(*target);
    // Warps without PutAt, which would clear the target and so end the wait for arrival.
    if (path.HasCorners()) return agent_->Warp(PlaceBeforeEnd(path.Corners(), distance));
    LogWarning(Format("ShortenPath: {0}, CalculatePath return false. Current pos = {1} Target {2}",
                      agent_->Object().Name(), IsoPositionResolver::ToText(Place()),
                      IsoPositionResolver::ToText(*target)));
    PutAt(*target);
}

}  // namespace hearth
